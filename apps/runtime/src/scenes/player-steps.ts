import type { Point } from "@halvane/shared/model/identifiers";
import Phaser from "phaser";
import { cellUnder } from "../core/cell-under";
import type { EntitySprite } from "../core/game-world";
import { answersPlayer } from "../systems/events/starting/event-triggers";
import { feetOfEvent } from "../systems/events/ways/event-cells";
import { isSomebody, startsByTouch } from "../systems/events/ways/guards";
import { barriersIn, liesInPassage } from "../systems/events/ways/passages";
import { roundCorner, straightWay } from "../systems/events/ways/round-corners";
import { type Box, footprintOf } from "../systems/movement/action-motion";
import { keepOut, outOfWalls, wallBoxesIn } from "../systems/movement/walls";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

/** So far before a body surely lies the next cell. */
const NEXT_PIXELS = 2;
/** With each step of the physics. */
const OUT_OF_WALL_PIXELS = 2;

/** Walls are no bodies of the physics: they are looked up after each of its steps. */
export function keepPlayerOutOfWalls(scene: GameScene): void {
  scene.physics.world.on(Phaser.Physics.Arcade.Events.WORLD_STEP, () => {
    const { map, world } = scene;
    const { player } = world;
    const body = player?.body;
    if (!map || world.battleMode === "separate-arena" || !body || !("sourceWidth" in body)) return;
    const lost = keepOut(body, (area) => [...wallBoxesIn(map, area), ...barriersIn(map, world, area)]);
    if (lost) goRoundCorner(scene, player, body, lost);
    if (!world.moveRoutes.has("player")) comeOutOfWall(scene, player, body);
  });
}

/**
 * Whom an event has led half into a wall, or half into whom a stone has come, nothing there would stop: he comes out of
 * it, and gets no deeper. Past people he gets on.
 */
function comeOutOfWall(scene: GameScene, player: EntitySprite, body: Phaser.Physics.Arcade.Body): void {
  const map = currentMap(scene);
  const { world } = scene;
  const { prev, position, width, height } = body;
  const before = footprintOf(player, body);
  const feet = { x: player.x + prev.x - before.x, y: player.y + prev.y - before.y };
  const ground = { x: prev.x, y: prev.y, width, height };
  const stones = barriersIn(map, world, ground, (visual) => !isSomebody(world, visual));
  const out = outOfWalls([...wallBoxesIn(map, ground), ...stones], ground, feet);
  if (out.x === 0 && out.y === 0) return;
  position.set(comeOut(prev.x, position.x, out.x), comeOut(prev.y, position.y, out.y));
  body.updateCenter();
}

function comeOut(from: number, to: number, out: number): number {
  if (out > 0) return Math.max(to, from + Math.min(out, OUT_OF_WALL_PIXELS));
  return out < 0 ? Math.min(to, from + Math.max(out, -OUT_OF_WALL_PIXELS)) : to;
}

/** What a corner has taken of his step, the player spends on getting past it. */
function goRoundCorner(
  scene: GameScene,
  player: EntitySprite,
  body: Phaser.Physics.Arcade.Body,
  lost: Readonly<Point>,
): void {
  const { position, width, height } = body;
  const way = straightWay(body.velocity);
  const pace = way ? lost.x * way.x + lost.y * way.y : 0;
  if (!way || pace <= 0) return;
  const ground = { x: position.x, y: position.y, width, height };
  const corner = roundCorner(currentMap(scene), scene.world, ground, way);
  if (!corner) return;
  const { aside, open } = corner;
  const before = footprintOf(player, body);
  const feet = { x: player.x + ground.x - before.x, y: player.y + ground.y - before.y };
  if (!isHisWay(scene, feet, rightBefore(ground, feet, way), aside)) return;
  const distance = Math.abs(aside.x + aside.y);
  const share = Math.min(1, pace / distance);
  const onward = Math.min(open, pace - share * distance);
  position.x += share * aside.x + onward * way.x;
  position.y += share * aside.y + onward * way.y;
  body.updateCenter();
}

function rightBefore(ground: Readonly<Box>, feet: Readonly<Point>, way: Readonly<Point>): Point {
  const { x, y, width, height } = ground;
  if (way.x === 0) return { x: feet.x, y: way.y < 0 ? y - NEXT_PIXELS : y + height + NEXT_PIXELS };
  return { x: way.x < 0 ? x - NEXT_PIXELS : x + width + NEXT_PIXELS, y: feet.y };
}

/**
 * Whether the player, who walks from his feet to the place right before him, would also take the way beside it. He
 * leaves his row or column neither when he walks at something, nor for what hurts or what he could pass by.
 */
function isHisWay(
  scene: GameScene,
  feet: Readonly<Point>,
  next: Readonly<Point>,
  aside: Readonly<Point>,
): boolean {
  const { terrain, world } = scene;
  const map = currentMap(scene);
  const beside = [feet, next].map(({ x, y }) => ({ x: x + aside.x, y: y + aside.y }));
  const cells = beside.map((place) => cellUnder(map, place));
  if (cells[0] === cellUnder(map, feet)) return true;
  const damageAt = ({ x, y }: Readonly<Point>) => terrain.at(x, y).damage;
  if (beside.some((place) => damageAt(place) > damageAt(feet))) return false;
  return world.eventVisuals.every((visual) => {
    const cell = cellUnder(map, feetOfEvent(map, visual));
    if (cell === cellUnder(map, next)) return !answersPlayer(visual);
    return !cells.includes(cell) || !startsByTouch(visual) || liesInPassage(map, world, visual);
  });
}
