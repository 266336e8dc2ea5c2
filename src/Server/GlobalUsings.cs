global using TaskStatus = AshBastion.Contract.TaskStatus;
