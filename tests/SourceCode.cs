/*
 * Parses the C# files of client, shared and server into two Roslyn compilations, so that tests can
 * ask what a name means instead of comparing text. Client is built first because Server refers to
 * it. Resolve needs a semantic model of the compilation that contains the name.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Ironveil.Tests;

/// <summary>The source files of client and server, for tests that look for all uses of something.</summary>
sealed class SourceCode
{
    /// <summary>The usings that the projects' ImplicitUsings setting adds.</summary>
    const string ImplicitUsings = """
        global using System;
        global using System.Collections.Generic;
        global using System.IO;
        global using System.Linq;
        global using System.Net.Http;
        global using System.Threading;
        global using System.Threading.Tasks;
        """;

    static readonly CSharpParseOptions Language = new(LanguageVersion.Latest);

    readonly string root = Path.GetFullPath(Path.Combine(Assets.BuiltIn.Folder, ".."));

    public SourceCode()
    {
        // The assemblies available to the running process. The built client and server are left
        // out, or their types would exist twice, from source and from library.
        var libraries = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(file => Path.GetFileName(file) is not ("Ironveil.Client.dll" or "Ironveil.Server.dll"))
            .Select(file => MetadataReference.CreateFromFile(file))
            .ToList();
        Client = CSharpCompilation.Create("Client", Read("client", "shared"), libraries,
            new(OutputKind.DynamicallyLinkedLibrary));
        Server = CSharpCompilation.Create("Server", Read("server"), [.. libraries, Client.ToMetadataReference()],
            new(OutputKind.ConsoleApplication));
    }

    public CSharpCompilation Client { get; }

    public CSharpCompilation Server { get; }

    /// <summary>What a name in the code refers to.</summary>
    public static ISymbol? Resolve(SimpleNameSyntax name, SemanticModel model)
    {
        var info = model.GetSymbolInfo(name);
        // If the compiler can't settle on one symbol, the first candidate still counts as a use.
        var symbol = info.Symbol ?? info.CandidateSymbols.FirstOrDefault();
        // An extension method called on an object yields a reduced symbol. Returning its
        // declaration makes both ways of calling it compare equal.
        return symbol is IMethodSymbol { ReducedFrom: { } extension } ? extension : symbol;
    }

    /// <summary>The file and line of a name.</summary>
    public static string PlaceOf(SimpleNameSyntax name)
    {
        var line = name.GetLocation().GetLineSpan().StartLinePosition.Line + 1;
        return $"{name.SyntaxTree.FilePath}:{line}";
    }

    /// <summary>
    /// Paths become relative with forward slashes, so the obj filter and PlaceOf work alike on
    /// every system. The usings are appended per call because global usings only reach their own
    /// compilation.
    /// </summary>
    IEnumerable<SyntaxTree> Read(params string[] folders) =>
        folders.SelectMany(folder =>
                Directory.EnumerateFiles(Path.Combine(root, folder), "*.cs", SearchOption.AllDirectories))
            .Select(file => Path.GetRelativePath(root, file).Replace('\\', '/'))
            .Where(file => !file.Contains("/obj/"))
            .AsParallel()
            .Select(file => CSharpSyntaxTree.ParseText(File.ReadAllText(Path.Combine(root, file)), Language, file))
            .Append(CSharpSyntaxTree.ParseText(ImplicitUsings, Language));
}
