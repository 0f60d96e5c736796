/*
 * Builds hand tools and guns as rods laid along the line of the right hand's grip. A tool is a
 * short table of pieces, which `tool` turns into a garment; guns are computed from a length and a
 * stock instead. Both ask `gripOf` for the aim when they are drawn, so they follow the pose. The
 * resulting points are already world coordinates, which is why the parts are put in `WORLD`.
 */
import type { RampName } from "../../drawing/palette";
import type { Garment } from "../figure";
import { ball, rod } from "../solid/solids";
import { add, type Vector, WORLD } from "../solid/vectors";
import { gripOf } from "./weapons";

/** One part of a tool: start and end as distances from the hand, offset from the shaft, and thickness. */
interface Piece {
  readonly ramp: RampName;
  /**
   * Negative values of `along` lie behind the hand, so a shaft from -3 to 12 is gripped near its
   * lower end.
   */
  readonly from: readonly [along: number, across: number];
  readonly to: readonly [along: number, across: number];
  readonly width: number;
  /**
   * Radius at `to`. When left out it equals `width`, and the piece doesn't taper.
   */
  readonly end?: number;
}

const THIN = 1.3;

/** A simple tool made of a few rods. */
const tool =
  (...pieces: readonly Piece[]): Garment =>
  (figure) => {
    const { along, across } = gripOf(figure);
    // `across` has length 1, so both numbers are plain distances. The crowbar's [12, 3] lies 12
    // ahead of the hand and 3 to the side of the shaft.
    const at = ([far, aside]: readonly [number, number]): Vector => {
      const [x, y, z] = across;
      return add(along(far), [x * aside, y * aside, z * aside]);
    };
    // The position in the table becomes the id and the group, so pieces with the same ramp still
    // stay separate parts. Reordering a table renames its parts.
    pieces.forEach(({ ramp, from, to, width, end = width }, index) => {
      figure.put(`tool${index}`, WORLD, ramp, [rod(at(from), at(to), width, end)], {
        group: `tool${index}`,
        weight: THIN,
        light: 0.1,
      });
    });
  };

export const bat = tool(
  { ramp: "scarlet", from: [-3, 0], to: [3, 0], width: 0.95 },
  { ramp: "blond", from: [3, 0], to: [11.6, 0], width: 1, end: 1.9 },
);
export const pipe = tool(
  { ramp: "iron", from: [-3, 0], to: [12, 0], width: 1.15 },
  { ramp: "rust", from: [11.4, -1.6], to: [11.4, 2.6], width: 1.5 },
);
export const crowbar = tool(
  { ramp: "scarlet", from: [-4, 0], to: [10.6, 0], width: 0.95 },
  { ramp: "steel", from: [10.6, 0], to: [12, 3], width: 1, end: 0.7 },
);
/**
 * Both jaws start at the same point and spread to 2.2 on either side. With a radius of 1.1 at the
 * tips, 2.2 units stay open between them.
 */
export const wrench = tool(
  { ramp: "steel", from: [-3, 0], to: [8.4, 0], width: 1.1 },
  { ramp: "steel", from: [8.6, 0], to: [11.6, 2.2], width: 1.6, end: 1.1 },
  { ramp: "steel", from: [8.6, 0], to: [11.6, -2.2], width: 1.6, end: 1.1 },
);
/**
 * The three steel rods close a triangle on one side of the shaft, and the last one is the cutting
 * edge.
 */
export const axe = tool(
  { ramp: "leather", from: [-4, 0], to: [11.4, 0], width: 1 },
  { ramp: "steel", from: [9.4, 0.8], to: [11.4, 4.4], width: 1.3, end: 1.1 },
  { ramp: "steel", from: [9.4, 0.8], to: [7, 4.4], width: 1.3, end: 1.1 },
  { ramp: "steel", from: [11.4, 4.4], to: [7, 4.4], width: 1 },
);
export const sledge = tool(
  { ramp: "leather", from: [-5, 0], to: [8.4, 0], width: 1.05 },
  { ramp: "iron", from: [9, -3.2], to: [9, 3.2], width: 2.7 },
);
/**
 * The blade first swings out to 3 on one side, then crosses the shaft's line to -2.6, which gives
 * the hook.
 */
export const sickle = tool(
  { ramp: "leather", from: [-2.6, 0], to: [4, 0], width: 1 },
  { ramp: "steel", from: [4, 0], to: [9.4, 3], width: 1.1 },
  { ramp: "steel", from: [9.4, 3], to: [11, -2.6], width: 1.1, end: 0.4 },
);
export const baton = tool(
  { ramp: "night", from: [-3, 0], to: [7.4, 0], width: 1.1 },
  { ramp: "steel", from: [7.4, 0], to: [11.4, 0], width: 1.2 },
);
export const shockBaton = tool(
  { ramp: "iron", from: [-3, 0], to: [7, 0], width: 1.15 },
  { ramp: "cyan", from: [7, 0], to: [11.6, 0], width: 1.4 },
);

interface FirearmOptions {
  /** Distance from the grip to the muzzle, and to the end of the stock. */
  readonly length: number;
  /**
   * Zero, the default, leaves the stock off and ends the receiver just behind the hand.
   */
  readonly stock?: number;
  readonly body?: RampName;
  readonly barrel?: RampName;
  /** The color of the muzzle flash. */
  readonly flash?: RampName;
}

/** A gun held by its grip in the right hand, with a muzzle flash. */
export const firearm =
  ({ length, stock = 0, body = "night", barrel = "iron", flash = "flame" }: FirearmOptions): Garment =>
  (figure) => {
    const { along, across } = gripOf(figure);
    // The depth is taken straight down in the world, not at a right angle to the barrel, so the
    // stock drops toward the ground wherever the gun aims.
    const below = (distance: number, depth: number): Vector =>
      add(along(distance), [across[0] * 0.2, -depth, 0]);
    const { put, pose } = figure;
    // Barrel and receiver overlap to hide the joint. For a length of 20 the barrel runs from 8 to
    // 20 and the receiver ends at 11.2.
    put("barrel", WORLD, barrel, [rod(along(length * 0.4), along(length), 0.95)], {
      group: "barrel",
      weight: 1.4,
      light: 0.2,
    });
    const receiver = [rod(along(-1 - stock * 0.3), along(length * 0.56), 1.55)];
    if (stock) receiver.push(rod(along(-stock * 0.3), below(-stock, 1.4), 1.4, 1.8));
    put("receiver", WORLD, body, receiver, { group: "receiver", weight: 1.2, blend: 0.6 });
    // The flash has to stay last, because a pose without a shot leaves here.
    if (!pose.shot) return;
    // For a length of 20 and a shot of 6, the ball sits at 22.4 and the streak ends at 28.
    const muzzle = along(length + 2.4);
    put(
      "muzzle-flash",
      WORLD,
      flash,
      [ball(...muzzle, 2.8), rod(muzzle, along(length + 2 + pose.shot), 2, 0.3)],
      {
        group: "trace",
        flatTone: 4,
        hasNoOutline: true,
        weight: 1.5,
      },
    );
  };
