using Ironveil.Server;

namespace Ironveil.Tools;

static class SaveBench
{
    /// <summary>Saving a change to one account with 200 items, with few accounts in the store and with many.</summary>
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("ironveil-save").FullName;
        using (Store few = new(Path.Combine(folder, "few")), many = new(Path.Combine(folder, "many")))
        {
            var (amongFew, amongMany) = Medians(2000, Changing(few, 50), Changing(many, 5000));
            Print("save", amongMany, "ms", 0.5);
            Print("save.many", amongMany / amongFew, "times", 1.5);
        }

        Directory.Delete(folder, recursive: true);

        static Action Changing(Store store, int count)
        {
            var accounts = store.Open<Account>("account");
            for (var i = 0; i < count; i++)
                accounts.Add(new Account
                {
                    Id = $"player{i}",
                    Items = [.. Enumerable.Range(1, 200).Select(n => new Item { Serial = n, Code = "A011" })]
                });

            store.Commit();
            return () =>
            {
                accounts.Find(Random.Shared.Next(count) + 1)!.Sp++;
                store.Commit();
            };
        }
    }
}
