-- The login window.
LoginMediator = {}

function LoginMediator.InitUI(mediator)
    print("login: view built")
end

function LoginMediator.OnEnter(name)
    print("login: hello " .. name)
end

function LoginMediator.OnReEnter(name)
    print("login: hello again " .. name)
end

function LoginMediator.OnExit()
    print("login: closed")
end

function LoginMediator.Clear(mediator) end
