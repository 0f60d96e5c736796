import type { PicturesOfPack } from "../drawing/picture-family";

export const picturesOf: PicturesOfPack = () => [];
