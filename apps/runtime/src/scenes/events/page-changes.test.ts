import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventPage } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import type { EntitySprite } from "../../core/game-world";
import { starter, startField } from "../../fixtures/event-field";
import { loadSave, saveGame } from "../save-slots";

const SECOND = 62;
const SWITCH = starter.database.switches[0]!.id;
const FOE = "enemy-crawler";
const CHEST = "asset-object-chest";
const BACK = { up: "down", down: "up", left: "right", right: "left" } as const;
const GOES_ON: EventCommand = { type: "setSwitch", switchId: SWITCH, value: true };

const [anyPage] = starter.maps[0]!.events[0]!.pages as [EventPage];
const { spriteAssetId: _sprite, animationSetId: _set, animationAction: _action, ...plainPage } = anyPage;
const first: EventPage = {
  ...plainPage,
  trigger: "interaction",
  conditions: [],
  commands: [],
  collision: true,
};
const later: EventPage = {
  ...first,
  id: "page-later",
  conditions: [{ type: "switch", switchId: SWITCH, value: true }],
};

it("an event's shadow changes with its page", async () => {
  const { scene, debug, play } = await startField({
    pages: [
      { ...first, spriteAssetId: CHEST },
      { ...later, spriteAssetId: "asset-sprite-guard", shadowAssetId: "asset-shadow-boss" },
    ],
  });
  const [event] = scene.world.eventVisuals;
  const shadow = () => event!.shadow && [event!.shadow.texture.key, event!.shadow.visible];
  expect(shadow()?.[0]).not.toBe("asset-shadow-boss");
  await debug.runCommands([GOES_ON]);
  await play(2);
  expect(shadow()).toEqual(["asset-shadow-boss", true]);
  expect(event!.shadow!.x).toBe(event!.object.x);
  await debug.runCommands([{ ...GOES_ON, value: false }]);
  await play(2);
  expect(shadow()?.[0]).not.toBe("asset-shadow-boss");
  const images = scene.children.list.filter(
    (object) => "texture" in object && (object.texture as { key: string }).key === "asset-shadow-boss",
  );
  expect(images).toEqual([]);
});

it("a chest plays its opening animation once, and stays open after battles and loads", async () => {
  const { scene, debug, play, playUntil } = await startField({
    pages: [
      { ...first, spriteAssetId: CHEST, animationAction: "closed" },
      { ...later, spriteAssetId: CHEST, animationAction: "opening" },
    ],
  });
  const { world } = scene;
  const frame = () => (world.eventVisuals[0]!.object as EntitySprite).anims.currentFrame!;
  debug.transfer(scene.state.currentMapId, 4, 4);
  await debug.runCommands([GOES_ON]);
  await play(2);
  expect(frame().isLast).toBe(false);
  expect(await playUntil(() => frame().isLast, SECOND)).toBe(true);
  const staysOpen = async () => {
    for (let count = 0; count < SECOND; count += 1) {
      await play(1);
      expect(frame().isLast).toBe(true);
    }
  };

  debug.transfer(scene.state.currentMapId, 12, 13);
  await play(2);
  await scene.eventSystem.triggers.interact();
  await staysOpen();

  const { mapLoadSerial } = world;
  void debug.startBattle([FOE], "on-map");
  await play(2);
  debug.defeatEnemies();
  expect(await playUntil(() => world.mapLoadSerial > mapLoadSerial, 3 * SECOND)).toBe(true);
  await staysOpen();

  saveGame(scene, 0);
  expect(loadSave(scene, 0)).toBe(true);
  await staysOpen();
});

const LOCKED: EventCommand = { type: "showText", speaker: "", text: "Locked." };
const OPENS: EventCommand = { type: "transferPlayer", mapId: starter.maps[0]!.id, x: 4, y: 4 };

it.each<[what: string, page: Partial<EventPage>, commands: EventCommand[], opens: boolean]>([
  ["a door that only shows a message stays closed", {}, [LOCKED], false],
  ["a chest with a message opens", { collision: true, commands: [] }, [LOCKED], true],
  ["a door that lets the player through opens", {}, [LOCKED, { type: "wait", durationMs: 2000 }], true],
])("%s, without an animation chosen by the author", async (_what, ways, commands, opens) => {
  const { scene, debug, play } = await startField({
    pages: [
      { ...first, spriteAssetId: CHEST, commands },
      { ...later, spriteAssetId: CHEST, collision: false, commands: [OPENS], ...ways },
    ],
  });
  debug.transfer(scene.state.currentMapId, 12, 13);
  await play(2);
  void scene.eventSystem.triggers.interact();
  await play(SECOND);
  const { frame } = scene.world.eventVisuals[0]!.object as EntitySprite;
  expect(String(frame.name) !== "0").toBe(opens);
});

it("an open chest stays open when its page changes or it moves", async () => {
  const { scene, debug, play } = await startField({
    pages: [
      { ...first, spriteAssetId: CHEST },
      { ...later, spriteAssetId: CHEST, animationAction: "opening" },
    ],
  });
  debug.transfer(scene.state.currentMapId, 12, 13);
  await play(2);
  await scene.eventSystem.triggers.interact();
  await play(SECOND);
  const [chest] = scene.world.eventVisuals;
  const { anims } = chest!.object as EntitySprite;
  expect(anims.currentFrame!.isLast).toBe(true);
  await debug.runCommands([GOES_ON]);
  await play(2);
  expect(chest!.pageIndex).toBe(1);
  expect(anims.currentFrame!.isLast).toBe(true);

  const target = { kind: "this-event" } as const;
  const fades = { type: "opacity", value: 0.5 } as const;
  await debug.runCommands(
    [
      { type: "setEventLocation", target, x: 14, y: 12 },
      {
        type: "setMoveRoute",
        target,
        steps: [fades],
        repeat: false,
        skipIfBlocked: true,
        waitForCompletion: false,
      },
    ],
    "event-middle",
  );
  await play(3);
  expect(chest!.object.alpha).toBe(0.5);
  expect(anims.currentFrame!.isLast).toBe(true);
});

it("an event becomes invisible on a page without a graphic, stays so after a load, and still responds", async () => {
  const { scene, debug, play } = await startField({
    spriteAssetId: CHEST,
    pages: [
      first,
      { ...later, showsNothing: true, commands: [{ type: "giveItem", itemId: "item-herb", amount: 1 }] },
      { ...later, id: "page-last", conditions: [{ type: "self-switch", key: "A", value: true }] },
    ],
  });
  const isSeen = () => {
    const { object, shadow, assetId } = scene.world.eventVisuals[0]!;
    const isDrawn = object.willRender(scene.cameras.main);
    expect([assetId !== undefined, shadow?.visible ?? isDrawn]).toEqual([isDrawn, isDrawn]);
    return isDrawn;
  };
  const turn = async (command: EventCommand) => {
    await debug.runCommands([command], "event-middle");
    await play(2);
  };
  expect(isSeen()).toBe(true);
  await turn(GOES_ON);
  expect(isSeen()).toBe(false);
  debug.transfer(scene.state.currentMapId, 12, 13);
  await play(2);
  expect(isSeen()).toBe(false);
  const herbs = scene.state.inventory["item-herb"] ?? 0;
  await scene.eventSystem.triggers.interact();
  expect(scene.state.inventory["item-herb"]).toBe(herbs + 1);
  saveGame(scene, 0);
  expect(loadSave(scene, 0)).toBe(true);
  await play(2);
  expect(isSeen()).toBe(false);
  await turn({ type: "setSelfSwitch", key: "A", value: true });
  expect(isSeen()).toBe(false);
  await turn({ type: "setSelfSwitch", key: "A", value: false });
  await turn({ ...GOES_ON, value: false });
  expect(isSeen()).toBe(true);
});

it.each([
  ["up", 12, 14],
  ["down", 12, 10],
  ["left", 14, 12],
  ["right", 10, 12],
] as const)(
  "a player who walks %s over a trap can leave the cell of the enemy that appears there",
  async (way, x, y) => {
    const { scene, debug, play } = await startField({
      pages: [
        { ...first, trigger: "player-touch", collision: false, showsNothing: true, commands: [GOES_ON] },
        { ...later, spriteAssetId: "asset-sprite-guard" },
      ],
    });
    debug.transfer(scene.state.currentMapId, x, y);
    await play(2);
    const { eventVisuals } = scene.world;
    /** Returns the distance that the player has walked. */
    const walk = async (key: typeof way) => {
      const { keys, player } = scene.world;
      const from = { x: player!.x, y: player!.y };
      keys![key].isDown = true;
      await play(SECOND);
      keys![key].isDown = false;
      return Math.hypot(player!.x - from.x, player!.y - from.y);
    };
    await walk(way);
    expect(eventVisuals[0]!.pageIndex).toBe(1);
    expect(Math.max(await walk(BACK[way]), await walk(way))).toBeGreaterThan(scene.map!.tileWidth);
  },
);
