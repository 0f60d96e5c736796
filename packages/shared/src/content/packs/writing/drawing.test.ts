import { expect, test } from "vitest";
import { drawing } from "./drawing";

test("the closing line tells the margin, so that empty cells at the left stay", () => {
  const rows = drawing(`
      ##
    ####
    #
    `);
  expect(rows).toEqual(["  ##", "####", "#"]);
});
