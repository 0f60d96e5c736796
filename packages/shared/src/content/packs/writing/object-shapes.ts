import type { GenreObjectSpec } from "../art-specs";

const TALL = { width: 48, height: 64 };

/** Defaults for objects of each shape. */
export const OBJECT_SHAPES = {
  door: { behavior: "stateful", ...TALL, tags: ["door", "transfer"] },
  gate: { behavior: "stateful", ...TALL, tags: ["door", "gate"] },
  chest: { behavior: "stateful", tags: ["container"] },
  cabinet: { behavior: "stateful", ...TALL, tags: ["container"] },
  crate: { tags: ["container", "decor"] },
  barrel: { tags: ["container", "decor"] },
  bed: { tags: ["rest"] },
  table: { tags: ["decor"] },
  shelf: { ...TALL, tags: ["readable", "decor"] },
  sign: { tags: ["readable"] },
  statue: { ...TALL, tags: ["decor"] },
  lamp: { behavior: "switched", tags: ["decor", "light"] },
  brazier: { behavior: "switched", tags: ["decor", "light"] },
  terminal: { behavior: "switched", tags: ["terminal", "readable"] },
  lever: { behavior: "stateful", tags: ["switch"] },
  fountain: { behavior: "animated", tags: ["decor"] },
  banner: { behavior: "animated", ...TALL, tags: ["decor"] },
} satisfies Record<string, Partial<GenreObjectSpec>>;
