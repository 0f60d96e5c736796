import { groundTop, moveOntoGround, planArena } from "@halvane/shared/combat/arena-layout";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EnemyTroop } from "@halvane/shared/model/troops";
import type Phaser from "phaser";
import type { EntitySprite, GameWorld } from "../../core/game-world";
import { updateYDepth } from "../../visual/figures/depths";
import type { MapLookups, RecordLookups } from "../callbacks";
import { hideVisual } from "./hidden-event";

interface ArenaCallbacks extends MapLookups, Pick<RecordLookups, "actorById" | "setKeyOf"> {
  showArena(backgroundAssetId: string | undefined, width: number, height: number): void;
}

/** The distance between the edge of the screen and the fighters. */
const ARENA_WALL_PIXELS = 20;

/** Sets up the arena and places the party in it. Returns the enemies' positions. */
export function enterArena(
  scene: Phaser.Scene,
  world: GameWorld,
  callbacks: ArenaCallbacks,
  enemyCount: number,
  troop: EnemyTroop | undefined,
): Point[] {
  const { width, height } = scene.scale.gameSize;
  const map = callbacks.currentMap();
  const formationOffsets = callbacks.formationOffsets();
  const plan = planArena({
    width,
    height,
    partySize: world.partyFollowers.length + 1,
    enemyCount,
    tileSize: map.tileWidth,
    ...(troop && { troopOffsets: troop.members }),
    ...(formationOffsets && { formationOffsets }),
  });
  // A formation or a troop keeps the positions that its author gave it.
  const party = formationOffsets ? plan.party : moveOntoGround(plan.party, height);
  const enemies = troop ? plan.enemies : moveOntoGround(plan.enemies, height);
  callbacks.showArena(troop?.battleBackgroundAssetId ?? map.battleBackgroundAssetId, width, height);
  for (const visual of world.eventVisuals) hideVisual(visual);

  const standAt = (sprite: EntitySprite, actorId: string, place: Point) => {
    sprite.setPosition(place.x, place.y);
    const actor = callbacks.actorById(actorId);
    world.animations?.play(
      sprite,
      (actor && callbacks.setKeyOf(actor)) ?? sprite.texture.key,
      "idle",
      "east",
    );
  };
  if (world.player) {
    standAt(world.player, world.controlledActorId, party[0]!);
    world.playerDirection = "east";
    world.arenaStart = party[0]!;
    updateYDepth(world.player, world.playerShadow);
  }
  for (const [index, follower] of world.partyFollowers.entries()) {
    const place = party[index + 1];
    if (!place) continue;
    standAt(follower.object, follower.actorId, place);
    follower.direction = "east";
    follower.arenaAnchor = place;
    updateYDepth(follower.object, follower.shadow);
  }
  world.fieldTop = Math.min(groundTop(height), ...party.map(({ y }) => y), ...enemies.map(({ y }) => y));
  const inset = ARENA_WALL_PIXELS;
  // Keeps the player on the ground. In the painted sky above it, enemies couldn't reach the player.
  const top = Math.max(inset, world.fieldTop - (world.player?.body?.height ?? 0));
  scene.physics.world.setBounds(inset, top, width - 2 * inset, height - inset - top);
  return enemies;
}
