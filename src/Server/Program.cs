Console.WriteLine("Ash Bastion");
