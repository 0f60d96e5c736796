import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { expect, it, vi } from "vitest";
import { DEFAULT_SOUNDS } from "../../core/default-sounds";
import { type GameWithoutWindow, startWithoutWindow } from "../../fixtures/game-without-window";
import { openField } from "../../fixtures/open-field";
import { hitPlayer, inflictSkillStatuses } from "./skill-hits";

const SECOND = 62;
const HERO = "actor-tobble";
const FRIEND = "actor-mateo";
const sample = createSampleProjectBundle();
const field = { ...openField(sample.maps.find(({ id }) => id === "map-farmland")!), id: "map-field" };
const blow = sample.database.skills.find(({ basePower }) => basePower > 0)!;
const venom = { ...sample.database.statusEffects[0]!, damagePerSecond: 9, durationMs: 9000 };
const database = { ...sample.database, statusEffects: [venom] };
const poisonous = { ...blow, statusEffectIds: [venom.id] };

const enemyOf = ({ scene }: GameWithoutWindow) => scene.world.enemyVisuals[0]!;

it.each<[name: string, floorDamage: number, hurt?: (game: GameWithoutWindow) => void]>([
  ["a hero defeated by a hit", 0, (game) => hitPlayer(game.scene, enemyOf(game), blow)],
  ["a follower defeated by a hit", 0, (game) => game.scene.followers.takeHit(enemyOf(game), FRIEND, blow)],
  [
    "a hero defeated by poison",
    0,
    ({ scene }) => inflictSkillStatuses(scene, scene.world.combat!.combatants[0]!, poisonous),
  ],
  ["a hero defeated by thorns", 9],
])("plays the defeat sound once for %s", async (_name, damage, hurt) => {
  const tilesets = sample.tilesets.map((tileset) => ({
    ...tileset,
    tiles: tileset.tiles.map((tile) => ({ ...tile, damage })),
  }));
  const game = await startWithoutWindow({ ...sample, database, tilesets, maps: [...sample.maps, field] });
  const { scene, debug, play, playUntil } = game;
  const { state, world } = scene;
  const playSfx = vi.spyOn(world.audio!, "playSfx");
  debug.recruit([FRIEND]);
  debug.transfer(field.id, 12, 12);
  Object.assign(state.actorHp, { [HERO]: 1, [FRIEND]: 1 });
  if (hurt) {
    void debug.startBattle(["enemy-shambler"], "on-map");
    await playUntil(() => world.combat !== undefined, SECOND);
    enemyOf(game).nextAttackAt = Number.POSITIVE_INFINITY;
    hurt(game);
  }
  await play(2 * SECOND);
  const falls = playSfx.mock.calls.filter(([assetId]) => assetId === DEFAULT_SOUNDS.partyFalls);
  expect(falls).toHaveLength(1);
});
