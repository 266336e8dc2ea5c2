Console.WriteLine("Ash Bastion bench");
