/*
 * Paints the portrait of a horned, crowned helmet on one shared Card. The parts go on from back to
 * front, shoulders with antlers first, then the helmet, then the crown, and the finished card is
 * turned into an image at the end. Paired parts are written once with the coordinates of the left
 * side, and `onBothSides` supplies the other one.
 */
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { Card, lightOn } from "./card";
import { blob, onBothSides, outline, places } from "./shapes";

/** The branches of the left antler: root, bend, tip and width. */
const ANTLER = [
  ["36,36 14,34 8,6", 6.5],
  ["22,32 24,18 30,8", 4.5],
  ["14,26 4,24 2,16", 3.6],
] as const;

/**
 * Makes a tone function for a rounded metal surface. The light is set up once, then each point is
 * sorted into four steps: 0.95 gives 5, 0.8 gives 4, 0.5 gives 3, and exactly 0.2 falls to 2
 * because the comparisons are strict.
 */
const metal = (cx: number, cy: number, rx: number, ry: number) => {
  const light = lightOn(cx, cy, rx, ry);
  return (x: number, y: number) => {
    const amount = light(x, y);
    return amount > 0.92 ? 5 : amount > 0.72 ? 4 : amount > 0.2 ? 3 : 2;
  };
};

function drawShoulders(card: Card): void {
  card.shape(outline("10,134 14,104 34,88 94,88 114,104 120,134"), "clover", {
    tone: (x) => (x > 88 ? 1 : 2),
  });
  for (const [text, width] of ANTLER) {
    for (const branch of onBothSides(text))
      card.lock(branch, width, "bone", { isDull: true, light: () => 0.9 });
  }
  // The index decides where the light sits, so the left pad must come first: index 0 centres it at
  // 64 - 38 = 26, index 1 at 102.
  onBothSides("44,104 30,92 12,98 4,118 10,134 42,134").forEach((pad, index) => {
    const side = index === 0 ? -1 : 1;
    card.shape(blob(pad, [4, 5]), "obsidian", { tone: metal(64 + side * 38, 118, 32, 28) });
  });
  for (const trim of onBothSides("41,122 20,126 4,118")) card.line(trim, "gold", 3, 3);
  for (const thorn of onBothSides("24,98 14,88 6,74"))
    card.lock(thorn, 5, "bone", { isDull: true, light: () => 0.9 });
  card.shape(outline("42,134 44,104 84,104 88,134"), "obsidian", { tone: (x) => (x > 74 ? 2 : 3) });
  card.line(places("50,108 64,126 78,108"), "wisp", 3, 3);
}

function drawHelmet(card: Card): void {
  card.shape(outline("34,42 40,20 64,12 88,20 94,42 92,66 82,84 64,104! 46,84 36,66"), "obsidian", {
    tone: metal(64, 56, 34, 50),
  });
  for (const socket of onBothSides("60,62 39,49 38,57 46,66 58,68"))
    card.shape(blob(socket, [0, 1]), "ink", { tone: 1 });
  // The flames lie inside the sockets, so they have to be drawn after them.
  for (const fire of onBothSides("57,62.5 42,54 44,60 55,65.5"))
    card.shape(blob(fire, [0, 1]), "flame", { tone: (_x, y) => (y < 61 ? 5 : 3) });
  for (const slit of ["59,76 46,72", "59,82 50,78", "59,88 53,84"]) {
    for (const line of onBothSides(slit)) card.line(line, "ink", 1, 2);
  }
  card.shape(outline("61,14! 67,14! 68,60 65,100 63,100 60,60"), "gold", { tone: (x) => (x < 63 ? 5 : 3) });
}

/** A crown with five points, the middle one being the highest. */
function drawCrown(card: Card): void {
  // Counts outward from the middle spike. Point 0 has its tip at (64, 4) and its base at 25; point
  // -2 has x = 44, its base at 31 and its tip at (42, 14), so outer spikes are lower and lean
  // outward.
  for (let point = -2; point <= 2; point++) {
    const x = 64 + point * 10;
    const base = 25 + Math.abs(point) * 3;
    const tip = 4 + Math.abs(point) * 5;
    const spike = `${x - 5},${base}! ${x + point},${tip}! ${x + 5},${base}! ${x},${base + 4}`;
    card.shape(outline(spike), "gold", { tone: (px) => (px < x ? 4 : 2) });
  }
}

/** The boss has no face, but a horned helmet with burning eyes. */
export function drawWardenPortrait(): ImageBuffer {
  const card = new Card();
  drawShoulders(card);
  drawHelmet(card);
  drawCrown(card);
  return card.image();
}
