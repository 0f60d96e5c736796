import { expect, it } from "vitest";
import { plainNumber } from "./typed-number";

it.each([
  ["1,5", "1.5"],
  ["0,125", "0.125"],
  ["1,500", "1500"],
  ["-1,234,567.5", "-1234567.5"],
  ["1.500", "1.500"],
  ["1.234,5", undefined],
  ["−5", "-5"],
  ["–0,5", "-0.5"],
  ["3–5", undefined],
  ["١٫٥", "1.5"],
  ["۱۲", "12"],
  ["１２．５", "12.5"],
  ["1\u202f500\n", "1500"],
  ["12 px", undefined],
  ["1e", undefined],
])("reads %j as %j", (typed, plain) => {
  expect(plainNumber(typed, ".")).toBe(plain);
});

it("reads thousands as the browser's language writes them", () => {
  expect(["1.500", "1.234,5", "1,500"].map((typed) => plainNumber(typed, ","))).toEqual([
    "1500",
    "1234,5",
    "1,500",
  ]);
});

it("leaves points and commas out of a whole number", () => {
  expect(plainNumber("1,500", "")).toBe("1500");
});
