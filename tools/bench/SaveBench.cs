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
            var (amongFew, amongMany) = Medians(2000, Changing(few, accounts: 50), Changing(many, accounts: 5000));
            Print("save", amongMany, "ms", limit: 0.5);
            Print("save.many", amongMany / amongFew, "times", limit: 1.5);
        }

        Directory.Delete(folder, recursive: true);

        // Fills a store, and returns an action that changes one of its accounts.
        static Action Changing(Store store, int accounts)
        {
            var rows = store.Open<Account>("account");
            for (var i = 0; i < accounts; i++)
                rows.Add(new Account
                {
                    Id = $"player{i}",
                    Items = [.. Enumerable.Range(1, 200).Select(n => new Item { Serial = n, Code = "A011" })]
                });

            store.Commit();
            return () =>
            {
                rows.Find(Random.Shared.Next(accounts) + 1)!.Sp++;
                store.Commit();
            };
        }
    }
}
