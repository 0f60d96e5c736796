/*
 * Finds which roof regions have party members under them and fades those roofs out, and back in
 * when the last member leaves. Each frame, `update` collects the occupied regions and compares
 * them with the state stored for each roof. A change starts a tween on the roof's `amount`, and
 * every step of it is passed on to the tiles, which hold the resulting opacity.
 */
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import { cellUnder } from "../../core/cell-under";
import { LastingTween } from "../screen/lasting-tween";
import type { RoofTiles } from "./map-renderer";

export interface RoofState {
  regionId: number;
  occupied: boolean;
  alpha: number;
}

interface Roof {
  regionId: number;
  fadeOpacity: number;
  occupied: boolean;
  /** From 0 (the roof's own opacity) to 1 (faded). */
  amount: number;
  fading: LastingTween;
}

const FADE_MS = 200;

export function regionUnder(map: GameMap, feet: Readonly<Point>): number {
  // A position outside the map finds no entry and gives 0, which stands for no region.
  return map.regions[cellUnder(map, feet)] ?? 0;
}

/** Fades roofs while party members are under them. */
export class RoofFading {
  readonly #map: GameMap;
  readonly #tiles: RoofTiles;
  readonly #roofs: Roof[];
  readonly #occupied = new Set<number>();
  #isNew = true;

  constructor(scene: Phaser.Scene, map: GameMap, tiles: RoofTiles) {
    this.#map = map;
    this.#tiles = tiles;
    this.#roofs = map.roofRegions.map(({ regionId, fadeOpacity }) => ({
      regionId,
      fadeOpacity,
      occupied: false,
      amount: 0,
      fading: new LastingTween(scene),
    }));
  }

  /** Call this every frame. On the first call after entering a map, roofs fade without an animation. */
  update(members: readonly Readonly<Point>[]): void {
    this.#occupied.clear();
    for (const member of members) this.#occupied.add(regionUnder(this.#map, member));
    for (const roof of this.#roofs) {
      // Only a change starts a fade. Otherwise the tween would start afresh in every frame and
      // never get far.
      const occupied = this.#occupied.has(roof.regionId);
      if (occupied !== roof.occupied) this.#fade(roof, occupied);
    }
    // Cleared after the loop, so that every roof occupied on the first call skips the animation.
    this.#isNew = false;
  }

  snapshot(): RoofState[] {
    return this.#roofs.map(({ regionId, occupied }) => ({
      regionId,
      occupied,
      alpha: this.#tiles.opacityOf(regionId),
    }));
  }

  clear(): void {
    for (const { fading } of this.#roofs) fading.stop();
    this.#roofs.length = 0;
  }

  #fade(roof: Roof, occupied: boolean): void {
    roof.occupied = occupied;
    // Reads `amount` anew on each call, because the tween changes it on this same object.
    const show = () => this.#tiles.fade(roof.regionId, roof.amount, roof.fadeOpacity);
    if (this.#isNew) {
      roof.amount = occupied ? 1 : 0;
      show();
      return;
    }
    void roof.fading.run({
      targets: roof,
      amount: occupied ? 1 : 0,
      duration: FADE_MS,
      ease: "Sine.easeOut",
      onUpdate: show,
    });
  }
}
