import { expect, it } from "vitest";
import { parseRegionIds } from "./region-lists";

it.each([
  ["", []],
  ["2,", [2]],
  ["2, 5", [2, 5]],
  ["1 2; 3", [1, 2, 3]],
  ["１、２，3", [1, 2, 3]],
  ["۱،۲", [1, 2]],
  ["0, 3.6, 300, -1, x", [0, 4]],
])("parses the typed regions %j", (text, ids) => expect(parseRegionIds(text)).toEqual(ids));
