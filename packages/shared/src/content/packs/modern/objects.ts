/*
 * Lists the pack's interactive objects, each made by one `object` call from a key, a display name,
 * a kind, a main colour and, for some, an accent colour. The maps ask for pictures by the same
 * keys, as in `objectSheet("front-door")`, so a key renamed here has to be renamed there as well.
 */
import type { GenreObjectSpec } from "../art-specs";
import { packThings } from "../writing/pack-things";
import { SODIUM } from "./theme";

const { object } = packThings("modern");

/**
 * The kind is separate from the key and the name: the holdall is a "chest" and the fuse box a
 * "lever". Six entries give no accent and leave that to the helper. Some keys, such as "bed" and
 * "desk", also occur in `scenery.ts`, but that is a different list with sizes and wall patterns,
 * so a change here doesn't reach it.
 */
export const MODERN_OBJECTS: GenreObjectSpec[] = [
  object("front-door", "Front Door", "door", "#3f6a72", { accent: "#d8cfb8" }),
  object("shutter", "Roller Shutter", "gate", "#8f979f", { accent: SODIUM }),
  object("holdall", "Holdall", "chest", "#34506e", { accent: "#d9683c" }),
  object("staff-locker", "Staff Locker", "cabinet", "#7f93a0", { accent: "#c94a4a" }),
  object("delivery-crate", "Delivery Crate", "crate", "#b58a55"),
  object("wheelie-bin", "Wheelie Bin", "barrel", "#3f6b4d"),
  object("bed", "Bed", "bed", "#5d7fa8", { accent: "#e2dccb" }),
  object("desk", "Desk", "table", "#c2a27a"),
  object("shelving", "Shelving Unit", "shelf", "#8a9098"),
  object("noticeboard", "Notice Board", "sign", "#b08a5c"),
  object("memorial", "War Memorial", "statue", "#a9a79e"),
  object("strip-light", "Strip Light", "lamp", "#aab2ba", { accent: "#eef6f2" }),
  object("heater", "Electric Heater", "brazier", "#d5d3cb", { accent: "#e8613f" }),
  object("cash-machine", "Cash Machine", "terminal", "#3a6ea5", { accent: "#9fd6a8" }),
  object("fuse-box", "Fuse Box", "lever", "#8a9098", { accent: "#c94a4a" }),
  object("drinking-fountain", "Drinking Fountain", "fountain", "#b4bcc2", { accent: "#a8d4e8" }),
  object("awning", "Shop Awning", "banner", "#b0483f", { accent: "#ece4d2" }),
];
