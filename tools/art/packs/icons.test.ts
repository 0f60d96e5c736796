/*
 * Checks that no two icon files look alike. It collects the files of all packs and of the starter
 * project, decodes them and compares each pair pixel by pixel.
 */
import { readdirSync, readFileSync } from "node:fs";
import { resolve } from "node:path";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { PNG } from "pngjs";
import { expect, test } from "vitest";
import { packFile, STARTER_PROJECT } from "../drawing/shipped-picture";

const iconsIn = (folder: string, word = "") =>
  readdirSync(folder)
    .filter((name) => name.startsWith(word))
    .map((name) => resolve(folder, name));

const files = [
  ...PACKS.flatMap(({ id }) => iconsIn(packFile(id, "assets/icons"))),
  ...iconsIn(resolve(STARTER_PROJECT, "assets/renaissance"), "icon-"),
];

/**
 * The minimum number of different pixels, roughly the size of a ring's stone. With a smaller difference, two icons
 * look the same in a list.
 */
const LEAST_DIFFERENCE = 60;

test("all icons of the packs and the starter library are different", () => {
  const pictures = files.map((file) => {
    const { data } = PNG.sync.read(readFileSync(file));
    // The copy gives the pixels a buffer of their own that starts at 0, as a Node buffer can be a
    // view into a larger one. Four bytes then form one number, so a single comparison covers a
    // whole pixel.
    return new Uint32Array(new Uint8Array(data).buffer);
  });
  const alike: string[] = [];
  pictures.forEach((one, index) => {
    // Starting after the current picture compares each pair once and no picture with itself.
    for (let other = index + 1; other < pictures.length; other++) {
      let different = 0;
      // Stops at the limit, since the exact number no longer matters.
      for (let pixel = 0; pixel < one.length && different < LEAST_DIFFERENCE; pixel++)
        if (one[pixel] !== pictures[other]![pixel]) different++;
      if (different < LEAST_DIFFERENCE) alike.push(`${files[index]} and ${files[other]}`);
    }
  });
  // Comparing with an empty list makes a failure show the names of all similar pairs.
  expect(alike).toEqual([]);
});
