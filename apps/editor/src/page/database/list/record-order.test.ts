import { expect, it } from "vitest";
import { listedRecords } from "./record-order";

it("sorts records as a reader does: numbers by value, small and accented letters beside the others", () => {
  const records = ["Slime 10", "bat", "Slime 2", "Élan", "Cat", "Echo"].map((name) => ({ id: name, name }));
  const names = listedRecords(records, "").map(({ name }) => name);
  expect(names).toEqual(["bat", "Cat", "Echo", "Élan", "Slime 2", "Slime 10"]);
});
