/*
 * Checks the margin rule of `drawing`: with a closing line of four spaces, a row indented by six
 * keeps two.
 */
import { expect, test } from "vitest";
import { drawing } from "./drawing";

test("keeps empty cells at the left, because the closing line sets the indentation", () => {
  const rows = drawing(`
      ##
    ####
    #
    `);
  expect(rows).toEqual(["  ##", "####", "#"]);
});
