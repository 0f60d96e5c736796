import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import type { Page } from "playwright-core";

declare global {
  interface Window {
    samplePlayer: SamplePlayer;
  }
}

/** Plays with keys alone, as a person would who reads quickly and knows the way. */
interface SamplePlayer {
  /** Walks to a cell of the map, through fights and talks that come in between. */
  walk(x: number, y: number): Promise<void>;
  /** Walks up to an event, uses it, and reads whatever it says. `answer` counts the choices from 0. */
  use(eventId: string, answer?: number): Promise<void>;
  /** Walks into an event that fights, and comes back when it is beaten. */
  beat(eventId: string): Promise<void>;
  /** Fights, and reads what is said, until the player can walk again. */
  goOn(answer?: number): Promise<void>;
  press(code: string): void;
}

/** The page's clock must have been stopped (`stopClock`): time goes on by the frames that are played here. */
export async function installSamplePlayer(page: Page): Promise<void> {
  await page.evaluate(() => {
    const scene = () => window.halvaneGame!.game.scene.scenes[0] as GameScene;
    const held = new Set<string>();
    const send = (type: string, code: string) =>
      document.body.dispatchEvent(
        new KeyboardEvent(type, { code, key: code, bubbles: true, cancelable: true }),
      );
    const press = (code: string) => {
      send("keydown", code);
      send("keyup", code);
    };
    const hold = (...codes: string[]) => {
      for (const code of [...held].filter((one) => !codes.includes(one))) {
        held.delete(code);
        send("keyup", code);
      }
      for (const code of codes.filter((one) => !held.has(one))) {
        held.add(code);
        send("keydown", code);
      }
    };
    const steer = (dx: number, dy: number, slack: number, ...others: string[]) =>
      hold(
        ...(dx > slack ? ["KeyD"] : dx < -slack ? ["KeyA"] : []),
        ...(dy > slack ? ["KeyS"] : dy < -slack ? ["KeyW"] : []),
        ...others,
      );

    /** Time for the page itself, which types texts and waits out hasty presses by the true clock. */
    const breathe = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

    /** So long nothing hurts whoever rolls away. */
    const ROLL_MS = 400;
    const HIT_DISTANCE = 44;
    const HURT_SHARE = 0.45;
    const WHOLE_SHARE = 0.7;
    const metAt = new WeakMap<object, number>();
    const rolledFrom = new WeakSet<object>();

    /** What helps most of the four things at hand. */
    const heal = () => {
      const { state, bundle } = scene();
      const atHand = bundle.database.items
        .filter(({ id, consumable }) => consumable && (state.inventory[id] ?? 0) > 0)
        .slice(0, 4)
        .map(({ hpRecovery }) => hpRecovery);
      if (atHand.length > 0) press(`Digit${atHand.indexOf(Math.max(...atHand)) + 1}`);
    };

    /** Strikes the nearest foe, rolls out of the way of blows that he sees coming, and drinks when it hurts. */
    const fight = async () => {
      const { world, movement, time } = scene();
      const { player, combat, enemyVisuals } = world;
      const hero = combat?.combatants[0];
      if (!player || !hero || world.finishingBattle) return window.playFrames(4);
      const foes = enemyVisuals
        .filter(({ combatant }) => combatant.alive)
        .map((foe) => {
          const [dx, dy] = [foe.object.x - player.x, foe.object.y - player.y];
          return { foe, dx, dy, distance: Math.hypot(dx, dy) };
        })
        .sort((a, b) => a.distance - b.distance);
      for (const { foe, dx, dy, distance } of foes) {
        const { attack } = foe;
        const { clip } = attack ?? {};
        if (!attack || !clip?.phases || attack.skill.projectileAssetId || distance > 130) continue;
        if (!metAt.has(attack)) metAt.set(attack, time.now);
        const lasting = (frames: readonly number[]) =>
          frames.reduce((sum, at) => sum + clip.frames[at]!.durationMs, 0);
        const leftMs = lasting(clip.phases.startupFrames) - (time.now - metAt.get(attack)!);
        const strikesMs = lasting(clip.phases.activeFrames);
        if (leftMs > ROLL_MS - strikesMs + 150 || leftMs < -strikesMs) continue;
        if (leftMs > ROLL_MS - strikesMs) hold();
        else if (!rolledFrom.has(attack)) {
          rolledFrom.add(attack);
          steer(-dx, -dy || 1, 0);
          movement.turn();
          press("KeyR");
        }
        return window.playFrames(2);
      }
      if (hero.hp < hero.stats.maxHp * HURT_SHARE && time.now % 1000 < 40) heal();
      const nearest = foes[0];
      if (nearest) {
        steer(nearest.dx, nearest.dy, 6);
        if (nearest.distance < HIT_DISTANCE) press("Space");
      }
      return window.playFrames(3);
    };

    const goOn = async (answer = 0) => {
      for (let quiet = 0; quiet < 8; ) {
        const { world, layers } = scene();
        if (world.gameOver) throw new Error("The party has lost.");
        const choices = document.querySelectorAll<HTMLButtonElement>(".runtime-dialogue__choice");
        const speaks = document.querySelector<HTMLElement>(".runtime-dialogue:not([hidden])");
        const shop = document.querySelector(".runtime-shop");
        if (world.battleMode && !speaks) await fight();
        else if (choices.length > 0) choices[answer]!.click();
        else if (speaks) press("Enter");
        else if (shop) press("Escape");
        if (speaks || shop) await breathe(5);
        if (!world.battleMode) hold();
        await window.playFrames(2);
        quiet = world.busy || world.battleMode || layers.transitions.active ? 0 : quiet + 1;
      }
    };

    const blocks = (x: number, y: number) => {
      const { map, world } = scene();
      if (x < 0 || y < 0 || x >= map!.width || y >= map!.height) return true;
      if (map!.collision[y * map!.width + x]) return true;
      return world.eventVisuals.some(
        ({ event, pageIndex, object }) =>
          event.pages[pageIndex]?.collision &&
          Math.round(object.x / map!.tileWidth - 0.5) === x &&
          Math.round(object.y / map!.tileHeight - 1) === y,
      );
    };

    /** The open cell that the player is nearest to. */
    const cellOfPlayer = (): readonly [number, number] => {
      const { x, y } = scene().state.playerPosition;
      const around = [Math.floor(x), Math.ceil(x)].flatMap((column) =>
        [Math.floor(y), Math.ceil(y)].map((row) => [column, row] as const),
      );
      const distance = ([column, row]: readonly [number, number]) => Math.hypot(column - x, row - y);
      const open = around.filter(([column, row]) => !blocks(column, row));
      return open.sort((one, other) => distance(one) - distance(other))[0] ?? around[0]!;
    };

    /** The cells on the shortest way to one where `isThere`. */
    const wayTo = (isThere: (x: number, y: number) => boolean): [number, number][] => {
      const { map } = scene();
      const start = cellOfPlayer();
      const from = new Map<number, number>([[start[1] * map!.width + start[0], -1]]);
      for (const cell of from.keys()) {
        const [x, y] = [cell % map!.width, Math.floor(cell / map!.width)];
        if (isThere(x, y)) {
          const way: [number, number][] = [];
          for (let at = cell; at >= 0; at = from.get(at)!) {
            way.unshift([at % map!.width, Math.floor(at / map!.width)]);
          }
          return way;
        }
        for (const [dx, dy] of [
          [1, 0],
          [-1, 0],
          [0, 1],
          [0, -1],
        ] as const) {
          const next = (y + dy) * map!.width + x + dx;
          if (!from.has(next) && !blocks(x + dx, y + dy)) from.set(next, cell);
        }
      }
      throw new Error(`There is no way on ${map!.id} from ${start}.`);
    };

    const STUCK_FRAMES = 200;
    /** A place names the lower edge of its cell, where the next one begins. */
    const FEET_INSIDE = 0.15;

    /** First onto the line between two cells, then along it: corners catch whoever cuts them. */
    const stepTo = async ([x, y]: readonly [number, number]) => {
      for (let frames = 0; frames < STUCK_FRAMES; frames += 2) {
        const { world, state, layers } = scene();
        if (world.busy || world.battleMode || layers.transitions.active) return false;
        const dx = x - state.playerPosition.x;
        const dy = y - FEET_INSIDE - state.playerPosition.y;
        if (Math.hypot(dx, dy) < 0.2) return true;
        const along = Math.abs(dx) > Math.abs(dy);
        const aside = along ? dy : dx;
        if (Math.abs(aside) > 0.1) steer(along ? 0 : dx, along ? dy : 0, 0.05);
        else steer(along ? dx : 0, along ? 0 : dy, 0.05, "ShiftLeft");
        await window.playFrames(2);
      }
      return false;
    };

    /** Nobody walks on with half his health when he has something against it. */
    const recover = async () => {
      for (let sips = 0; sips < 6; sips += 1) {
        const { state, world } = scene();
        const hero = world.controlledActorId;
        if (state.actorHp[hero]! > WHOLE_SHARE * wholeHealth(hero)) return;
        heal();
        await window.playFrames(30);
      }
    };
    const wholeHealth = (actorId: string) => {
      const { debug } = window.halvaneGame!;
      return debug!.bundle.database.actors.find(({ id }) => id === actorId)!.stats.maxHp;
    };

    const walkWhere = async (isThere: (x: number, y: number) => boolean) => {
      const { currentMapId } = scene().state;
      for (let tries = 0; tries < 40; tries += 1) {
        await goOn();
        if (scene().state.currentMapId !== currentMapId) return;
        await recover();
        let arrived = true;
        for (const cell of wayTo(isThere)) {
          arrived = await stepTo(cell);
          if (!arrived) break;
        }
        hold();
        if (arrived) return;
      }
      const { state } = scene();
      throw new Error(`Stuck on ${state.currentMapId} at ${JSON.stringify(state.playerPosition)}.`);
    };

    const visualOf = (eventId: string) =>
      scene().world.eventVisuals.find(({ event }) => event.id === eventId);

    /** Up to the event, and then against it: the nearest one is the one that answers. */
    const approach = async (eventId: string) => {
      await walkWhere((column, row) => {
        const visual = visualOf(eventId);
        if (!visual) return true;
        const { tileWidth, tileHeight } = scene().map!;
        const { x, y } = visual.object;
        // What has no picture is measured from its middle, not from its feet.
        const reach = visual.assetId ? 1.1 : 1.51;
        if (!visual.assetId && row < visual.event.y) return false;
        return Math.hypot(x / tileWidth - 0.5 - column, y / tileHeight - 1 - row) < reach;
      });
      const { player } = scene().world;
      const { x, y } = visualOf(eventId)?.object ?? player!;
      steer(x - player!.x, y - player!.y, 6);
      await window.playFrames(8);
      hold();
    };

    window.samplePlayer = {
      press,
      goOn,
      walk: (x, y) => walkWhere((column, row) => column === x && row === y),
      async use(eventId, answer = 0) {
        if (!visualOf(eventId)) throw new Error(`${eventId} isn't there.`);
        await approach(eventId);
        press("KeyE");
        await window.playFrames(3);
        await goOn(answer);
      },
      async beat(eventId) {
        while (visualOf(eventId)) {
          await approach(eventId);
          await goOn();
        }
      },
    };
  });
}
