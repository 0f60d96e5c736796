import type { RampName } from "../../drawing/palette";
import type { Surface } from "../surface";

/** The two bodies that most things are built from: both show a light top, a middle front and a dark right side. */
// Box: top face `t` px deep, front face `f` px high. boards: width of the planks on the front, 0 = smooth.
export function box(
  thing: Surface,
  x: number,
  y: number,
  w: number,
  t: number,
  f: number,
  material: RampName,
  { boards = 0, across = 0, b = 3 } = {},
) {
  thing.rect(
    x,
    y,
    w,
    t,
    material,
    (i: number, j: number) =>
      (j === 0 || i === 0 ? b + 2 : b + 1) - (boards && i % boards === boards - 1 ? 1 : 0),
  );
  thing.rect(x, y + t, w, f, material, (i: number, j: number) => {
    let l = b;
    if (j === 0) l = b + 2;
    else if (i === 0) l = b + 1;
    else if (i >= w - 2) l = b - 1;
    if (boards && i % boards === boards - 1 && j) l = b - 2;
    if (across && j % across === across - 1) l = b - 2;
    if (j === f - 1) l = b - 2;
    return l;
  });
}
// Upright cylinder side with hard, unequal light bands (never a smooth gradient)
export function drum(
  thing: Surface,
  cx: number,
  y: number,
  r: number,
  h: number,
  ry: number,
  material: RampName,
  bulge = 0,
  b = 3,
) {
  for (let j = 0; j < h + ry; j++) {
    const R = r + Math.sin(Math.min(1, j / h) * Math.PI) * bulge;
    for (let x = Math.ceil(cx - R); x < cx + R; x++) {
      const u = (x + 0.5 - cx) / R;
      if (j > h + ry * Math.sqrt(Math.max(0, 1 - u * u)) - 0.5) continue;
      thing.put(x, y + j, material, b + (u < -0.78 ? 0 : u < -0.3 ? 1 : u < 0.25 ? 0 : u < 0.7 ? -1 : -2));
    }
  }
}
