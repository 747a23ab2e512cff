using Krelo.Desktop;
using Krelo.Engine;

using var stage = new Stage(new() { Data = Folders.Data });
using var host = new Host(stage, () => { }, new());
host.Run();
