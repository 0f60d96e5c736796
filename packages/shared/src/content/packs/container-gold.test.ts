/*
 * Compares the gold that events in the packs' legends pay with the numbers in their texts.
 */
import { expect, test } from "vitest";
import { PACKS } from "./registry";

test.each(PACKS)(
  "the texts of containers in $name state the right amount of gold",
  ({ stampSpecs, mapSpecs }) => {
    const things = [...stampSpecs, ...mapSpecs].flatMap(({ legend }) =>
      Object.values(legend).flatMap(({ event }) => event ?? []),
    );
    const paying = things.filter(({ gold }) => gold);
    // Splitting at non-digits compares whole numbers, so "150 gold" doesn't pass for 15.
    const wrong = paying.filter(({ gold, text = "" }) => !text.split(/\D+/).includes(String(gold)));
    expect(wrong.map(({ gold, text }) => [gold, text])).toEqual([]);
  },
);
