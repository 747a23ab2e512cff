Console.WriteLine("The gallery is empty.");
