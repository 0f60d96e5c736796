import { expect, it } from "vitest";
import { bitsBeforeComma, numberIn } from "./short-numbers";

function read(text: string): number {
  const word = Buffer.from(text, "latin1").readInt32LE();
  return numberIn(word, bitsBeforeComma(word));
}

it("reads every number of up to four digits", () => {
  const numbers = Array.from({ length: 10_000 }, (_, number) => number);
  expect(numbers.map((number) => read(`${number},\n  `))).toEqual(numbers);
});

it("reads no text that holds anything else", () => {
  const others = Array.from({ length: 256 }, (_, code) => String.fromCharCode(code)).filter(
    (character) => !/[\d,]/.test(character),
  );
  const texts = others.flatMap((other) => [`${other}123`, `1${other}23`, `12${other},`, `123${other}`]);
  expect(texts.filter((text) => read(text) !== -1)).toEqual([]);
  expect(read(",123")).toBe(-1);
});
