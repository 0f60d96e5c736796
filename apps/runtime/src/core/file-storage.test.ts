/*
 * Tests the storage that keeps a game's texts in files while the game reads and writes them like
 * browser storage. The fake disk lives outside the storage under test, so calling `start` again
 * acts like restarting the game on the same computer. Setting an item returns at once, and
 * `written` reports whether the disk took it, so the tests await it before they look at the files.
 */
import { expect, it } from "vitest";
import { fakeStorage } from "../fixtures/fake-storage";
import { type FileChange, FileStorage } from "./file-storage";

const SLOT = "halvane:quest:save:0";

/** A game's files on the disk, next to the browser's storage. */
function computer(browserTexts: Record<string, string> = {}) {
  const files = new Map<string, string>();
  // `writes` counts batches, not texts, and includes refused ones.
  const disk = { refuses: (_text: string) => false, writes: 0 };
  const change = async (changes: FileChange[]) => {
    disk.writes += 1;
    // Changes apply in order. A refusal leaves the rest of the batch undone, but not the changes
    // before it.
    for (const [key, text] of changes) {
      if (text === null) files.delete(key);
      else if (disk.refuses(text)) throw new Error("ENOSPC");
      else files.set(key, text);
    }
  };
  const browser = fakeStorage(browserTexts);
  const start = (store = browser) =>
    FileStorage.open({ read: async () => Object.fromEntries(files), change }, store.storage);
  return { files, disk, browser, start };
}

it("keeps the old save when the disk refuses a new one, and accepts the next one", async () => {
  const { files, disk, start } = computer();
  const game = await start();
  game.setItem(SLOT, "first");
  await game.written();
  disk.refuses = (text) => text === "second";
  game.setItem(SLOT, "second");
  await expect(game.written()).rejects.toThrow("ENOSPC");
  // After the refusal, the game reads the old save again, in agreement with the disk.
  expect([game.getItem(SLOT), files.get(SLOT)]).toEqual(["first", "first"]);

  // The third save starts while the second is still failing.
  game.setItem(SLOT, "second");
  const second = game.written();
  // The first save and the refused one made two writes, so the third is the repeated "second". The
  // loop yields until the disk has been asked, and "third" is set before the failure is reported.
  while (disk.writes < 3) await Promise.resolve();
  game.setItem(SLOT, "third");
  await expect(second).rejects.toThrow("ENOSPC");
  await game.written();
  expect([game.getItem(SLOT), files.get(SLOT)]).toEqual(["third", "third"]);
});

it("keeps a damaged save when the disk refuses its backup copy", async () => {
  const { files, disk, start } = computer();
  files.set(SLOT, "{ torn");
  const game = await start();
  disk.refuses = () => true;
  game.setItem(`${SLOT}.corrupt-1`, "{ torn");
  // The removal depends on the backup copy: if it went ahead alone, the player's only text would
  // be lost.
  game.removeItem(SLOT);
  await expect(game.written()).rejects.toThrow();
  expect([game.getItem(SLOT), [...files]]).toEqual(["{ torn", [[SLOT, "{ torn"]]]);
});

it("batches the writes of a setting that a slider changes", async () => {
  const { files, disk, start } = computer();
  const game = await start();
  for (let volume = 0; volume < 100; volume += 1) {
    game.setItem("volume", String(volume));
    // Yielding now and then lets writes begin between the changes, as they would while a slider
    // moves.
    if (volume % 10 === 0) await Promise.resolve();
  }
  await game.written();
  expect(files.get("volume")).toBe("99");
  expect(disk.writes).toBeLessThan(10);
});

it("copies an earlier build's saves once and leaves the originals in the browser's storage", async () => {
  const { files, browser, start } = computer({ [SLOT]: "old", volume: "3" });
  // Left by an earlier start that was interrupted.
  files.set("volume", "5");
  const game = await start();
  // The missing save is copied from the browser, but the file's "5" wins over the browser's "3".
  expect([game.getItem(SLOT), game.getItem("volume")]).toEqual(["old", "5"]);
  game.removeItem(SLOT);
  await game.written();
  // The browser still holds "old", so a second copying would bring the deleted save back.
  expect((await start()).getItem(SLOT)).toBeNull();
  expect([...browser.values]).toEqual([
    [SLOT, "old"],
    ["volume", "3"],
  ]);
});

it("fails to start if the disk has no room for an earlier build's saves", async () => {
  const { disk, browser, start } = computer({ [SLOT]: "old" });
  disk.refuses = () => true;
  await expect(start()).rejects.toThrow("ENOSPC");
  disk.refuses = () => false;
  // The failed start doesn't count as done: with room on the disk, the next one copies the save.
  expect((await start()).getItem(SLOT)).toBe("old");
  expect(browser.values.get(SLOT)?.trim()).toBe("old");
});
