import type { GenreObjectSpec } from "../art-specs";
import { packThings } from "../writing/pack-things";
import { SODIUM } from "./theme";

const { object } = packThings("modern");
const TALL = { width: 48, height: 64 };

export const MODERN_OBJECTS: GenreObjectSpec[] = [
  object("front-door", "Front Door", "door", "#3f6a72", {
    accent: "#d8cfb8",
    behavior: "stateful",
    ...TALL,
    tags: ["door", "transfer"],
  }),
  object("shutter", "Roller Shutter", "gate", "#8f979f", {
    accent: SODIUM,
    behavior: "stateful",
    ...TALL,
    tags: ["door", "gate"],
  }),
  object("holdall", "Holdall", "chest", "#34506e", {
    accent: "#d9683c",
    behavior: "stateful",
    tags: ["container"],
  }),
  object("staff-locker", "Staff Locker", "cabinet", "#7f93a0", {
    accent: "#c94a4a",
    behavior: "stateful",
    ...TALL,
    tags: ["container"],
  }),
  object("delivery-crate", "Delivery Crate", "crate", "#b58a55", { tags: ["container", "decor"] }),
  object("wheelie-bin", "Wheelie Bin", "barrel", "#3f6b4d", { tags: ["container", "decor"] }),
  object("bed", "Bed", "bed", "#5d7fa8", { accent: "#e2dccb", tags: ["rest"] }),
  object("desk", "Desk", "table", "#c2a27a", { tags: ["decor"] }),
  object("shelving", "Shelving Unit", "shelf", "#8a9098", { ...TALL, tags: ["readable", "decor"] }),
  object("noticeboard", "Notice Board", "sign", "#b08a5c", { tags: ["readable"] }),
  object("memorial", "War Memorial", "statue", "#a9a79e", { ...TALL, tags: ["decor"] }),
  object("strip-light", "Strip Light", "lamp", "#aab2ba", {
    accent: "#eef6f2",
    behavior: "switched",
    tags: ["decor", "light"],
  }),
  object("heater", "Electric Heater", "brazier", "#d5d3cb", {
    accent: "#e8613f",
    behavior: "switched",
    tags: ["decor", "light"],
  }),
  object("cash-machine", "Cash Machine", "terminal", "#3a6ea5", {
    accent: "#9fd6a8",
    behavior: "switched",
    tags: ["terminal", "readable"],
  }),
  object("fuse-box", "Fuse Box", "lever", "#8a9098", {
    accent: "#c94a4a",
    behavior: "stateful",
    tags: ["switch"],
  }),
  object("drinking-fountain", "Drinking Fountain", "fountain", "#b4bcc2", {
    accent: "#a8d4e8",
    behavior: "animated",
    tags: ["decor"],
  }),
  object("awning", "Shop Awning", "banner", "#b0483f", {
    accent: "#ece4d2",
    behavior: "animated",
    ...TALL,
    tags: ["decor"],
  }),
];
