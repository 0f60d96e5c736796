import { expect, it, vi } from "vitest";
import { plainNumber, restrictToNumbers } from "./typed-number";

it.each([
  ["1,5", "1.5"],
  ["0,125", "0.125"],
  ["1,500", "1500"],
  ["-1,234,567.5", "-1234567.5"],
  ["1.500", "1.500"],
  ["1.234,5", "1234.5"],
  ["1'500.25", "1500.25"],
  ["1.2.3", undefined],
  [".5", ".5"],
  ["-", "-"],
  [",", "."],
  ["", ""],
  ["−5", "-5"],
  ["–0,5", "-0.5"],
  ["3–5", undefined],
  ["١٫٥", "1.5"],
  ["۱۲", "12"],
  ["１２．５", "12.5"],
  ["2。5", "2.5"],
  ["1\u202f500\n", "1500"],
  ["100%", "100"],
  ["-12.5 px", "-12.5"],
  ["-$50", "-50"],
  ["€ 1,5", "1.5"],
  ["2 x 4", undefined],
  ["12\t34", undefined],
  ["50\t120", undefined],
  ["100\r\n200\r\n", undefined],
  ["1e5", undefined],
  ["e", undefined],
])("reads %j as %j", (typed, plain) => {
  expect(plainNumber(typed, ".")).toBe(plain);
});

it("reads thousands separators of the browser's language", () => {
  expect(["1.500", "1.234,5", "1,500"].map((typed) => plainNumber(typed, ","))).toEqual([
    "1500",
    "1234,5",
    "1,500",
  ]);
});

it.each([
  ["1,500", "1500"],
  ["1.500", "1500"],
  ["1 500", "1500"],
  ["1’500’000", "1500000"],
  ["$1,500.00", "1500"],
  ["12.0", "12"],
  ["0.125", "0.125"],
  ["2,5", "2.5"],
  ["-3", "-3"],
  ["16px", "16"],
  [",", "."],
  [".", "."],
])("reads %j in a field for whole numbers as %j", (typed, plain) => {
  expect(plainNumber(typed, "")).toBe(plain);
});

it("recognizes a field's digits even if the minus follows the number, as on Arabic Windows", () => {
  const execCommand = vi.fn();
  vi.stubGlobal("document", { createElement: () => ({ validationMessage: "٠٫٥- أو أكثر" }), execCommand });
  const field = new EventTarget();
  restrictToNumbers(field as HTMLInputElement, false);
  field.dispatchEvent(Object.assign(new Event("keypress"), { key: "7" }));
  vi.unstubAllGlobals();
  expect(execCommand).toHaveBeenCalledWith("insertText", false, "٧");
});
