namespace Krelo.Engine;
public class TextInput : Widget;
