import { expect, it } from "vitest";
import { TypedName } from "./typed-name";

const ENTRIES = ["Bow", "Potion", "Old Potion", "Poison", "Éclair", "Pike"].map((name) => ({ name }));

it.each([
  ["po", [100, 200], "Potion"],
  ["poi", [100, 200, 300], "Poison"],
  ["pp", [100, 200], "Poison"],
  ["ppp", [100, 200, 300], "Pike"],
  ["old p", [100, 200, 300, 400, 500], "Old Potion"],
  ["pb", [100, 2000], "Bow"],
  ["É", [100], "Éclair"],
  ["x", [100], "Bow"],
])("finds an entry by typing %j", (typed, times, name) => {
  const typedName = new TypedName();
  let chosen = 0;
  for (const [position, key] of [...typed].entries()) {
    const event = { key, altKey: false, ctrlKey: false, metaKey: false, timeStamp: times[position]! };
    chosen = typedName.find(event, ENTRIES, chosen) ?? chosen;
  }
  expect(ENTRIES[chosen]!.name).toBe(name);
});
