/*
 * Maps the ids of faces to garments for facial hair in the face's own color; the moustache is two
 * rods mirrored about the middle.
 */
import type { Garment } from "../../figures/figure";
import { rod } from "../../figures/solid/solids";
import { beard } from "../../figures/wardrobe/headwear";

const moustache: Garment = ({ put, head }) =>
  put(
    "moustache",
    head,
    "own-face",
    [rod([0.4, -4.7, 7.9], [4, -5.8, 6.8], 1.4, 0.8), rod([-0.4, -4.7, 7.9], [-4, -5.8, 6.8], 1.4, 0.8)],
    { group: "beard" },
  );

export const BEARDS: Readonly<Record<string, Garment>> = { moustache, beard: beard("own-face", 3) };
