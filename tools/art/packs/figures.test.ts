/*
 * Checks the image files of a pack's people and creatures for figures that are cut off at the edge
 * of a frame. It reads the files instead of drawing again, so a changed drawing counts only once
 * its file is written.
 */
import { LARGE_FIGURES } from "@halvane/shared/content/packs/large-figures";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { expect, it } from "vitest";
import { findClippedCells } from "../drawing/clipped-cells";
import { readPng } from "../drawing/read-png";
import { packFile } from "../drawing/shipped-picture";
import { picturesOf as creatures } from "./creatures";
import { picturesOf as people } from "./people";

/** A few pixels of a hem may touch the edge, but no foot, horn or hat may be cut off. */
const ALLOWED_PIXELS = 4;
/**
 * The frame size of figures that have no entry in LARGE_FIGURES.
 */
const PLAIN = { frameWidth: 48, frameHeight: 48 };

it.each(PACKS)("no character of $name is cut off at the edge of a frame", (pack) => {
  const cut = [...people(pack), ...creatures(pack)].flatMap(({ assetId, path }) => {
    const { frameWidth, frameHeight } = LARGE_FIGURES.get(assetId) ?? PLAIN;
    const cuts = findClippedCells(readPng(packFile(pack.id, path)), frameWidth, frameHeight, ALLOWED_PIXELS);
    return cuts.map(
      ({ column, row, length }) => `${assetId}, column ${column}, row ${row}: ${length} pixels`,
    );
  });
  // Comparing the messages themselves makes a failure name each clipped frame.
  expect(cut).toEqual([]);
});
