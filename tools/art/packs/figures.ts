import type { PicturesOfPack } from "../drawing/picture-family";
import { picturesOf as creatures } from "./creatures";
import { picturesOf as people } from "./people";
import { picturesOf as portraits } from "./portraits";

/** Everybody who lives in a pack. */
export const picturesOf: PicturesOfPack = (pack) => [...people(pack), ...portraits(pack), ...creatures(pack)];
