import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventPage } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { EnemyTroop } from "@halvane/shared/model/troops";
import { ARRIVAL_TRIGGERS } from "../core/arrival-triggers";
import { DEFAULT_SOUNDS } from "../core/default-sounds";
import { recordsOf } from "../core/project-records";
import type { RuntimeState } from "../core/runtime-state";
import { findFootstep } from "../sound/footsteps";
import { assetsToPreload, isNamedByRules } from "./assets-in-play";
import { type ClipFilter, namedRecordsOf } from "./named-records";

/** Sounds of actions that are possible anywhere. The other default sounds belong to battles and their results. */
const SOUNDS_OUTSIDE_BATTLES = [
  DEFAULT_SOUNDS.swing,
  DEFAULT_SOUNDS.shot,
  DEFAULT_SOUNDS.spell,
  DEFAULT_SOUNDS.healing,
  DEFAULT_SOUNDS.confirmation,
  // Lava and thorns hurt outside battles, too.
  DEFAULT_SOUNDS.partyHurt,
  DEFAULT_SOUNDS.partyFalls,
];
/** The actions of characters and objects on a map before any command moves them. */
const ACTIONS_IN_SIGHT = ["idle", "walk", "run", "interact", "opening"];

/**
 * Finds the pictures and sounds that a map, a scene or a battle can show, so that the game waits only for these.
 * Music is left out: it loads when it is first played.
 */
class NeededAssets {
  readonly #bundle: ProjectBundle;
  readonly #records: ReturnType<typeof namedRecordsOf>;
  readonly #assets: readonly Asset[];
  readonly #found = new WeakMap<object, readonly Asset[]>();

  constructor(bundle: ProjectBundle) {
    this.#bundle = bundle;
    this.#records = namedRecordsOf(bundle);
    this.#assets = assetsToPreload(bundle);
  }

  /** The assets that a game in this state needs to start or continue. */
  toContinue(state: RuntimeState): Asset[] {
    const map = recordsOf(this.#bundle).maps.get(state.currentMapId);
    return [...this.#everywhere(state), ...(map ? this.onArrival(map) : [])];
  }

  /** The assets of the map as the player enters it, including the scenes that start by themselves. */
  onArrival(map: GameMap): readonly Asset[] {
    return this.#findOnce(map.events, () => this.#inSight(map));
  }

  /** The assets that these commands can show, including the commands behind a choice. */
  inScene(commands: readonly EventCommand[]): readonly Asset[] {
    return this.#findOnce(commands, () => this.#named(commands));
  }

  inBattle(enemyIds: readonly string[], troop?: EnemyTroop): Asset[] {
    return this.#named([enemyIds, troop, DEFAULT_SOUNDS]);
  }

  /**
   * All assets, in the order in which a player can reach them from this map. A generator, so that each map is only
   * searched when its turn comes.
   */
  *inOrderOfReach(mapId: string): Generator<Asset> {
    const { maps } = recordsOf(this.#bundle);
    const reached = new Set([mapId]);
    for (const id of reached) {
      const map = maps.get(id);
      if (!map) continue;
      yield* this.onArrival(map);
      if (id === mapId) yield* this.#named(DEFAULT_SOUNDS);
      const names = this.#records.namesFrom(map);
      yield* this.#assets.filter((asset) => names.has(asset.id));
      for (const name of names) if (maps.has(name)) reached.add(name);
    }
    // A save can be on a map that no other map leads to anymore.
    yield* this.#assets;
  }

  /**
   * The assets that are needed on every map: the party with its items and statuses, the menus, and the assets that
   * the rules use.
   */
  #everywhere(state: RuntimeState): Asset[] {
    const { gui, visualTheme, assets } = this.#bundle;
    const names = [state, Object.keys(state.inventory), Object.keys(state.quests)];
    return [
      ...assets.filter(isNamedByRules),
      ...this.#named([gui, visualTheme, SOUNDS_OUTSIDE_BATTLES, findFootstep(assets), names]),
    ];
  }

  #inSight({ encounters: _later, events, ...ground }: GameMap): Asset[] {
    const pages = events.flatMap((event) => event.pages);
    const actions = new Set([
      ...ACTIONS_IN_SIGHT,
      ...[...events, ...pages].map(({ animationAction }) => animationAction),
    ]);
    const figures = events.map((event) => ({ ...event, pages: event.pages.map(withoutCommands) }));
    const scenes = pages.filter(({ trigger }) => ARRIVAL_TRIGGERS.includes(trigger));
    return [
      ...this.#named([ground, figures], ({ action }) => actions.has(action)),
      ...scenes.flatMap(({ commands }) => this.inScene(commands)),
    ];
  }

  #named(values: unknown, isSeen?: ClipFilter): Asset[] {
    const names = this.#records.namesFrom(values, isSeen);
    return this.#assets.filter(({ id }) => names.has(id));
  }

  #findOnce(place: object, find: () => readonly Asset[]): readonly Asset[] {
    const assets = this.#found.get(place) ?? find();
    this.#found.set(place, assets);
    return assets;
  }
}

const neededByBundle = new WeakMap<ProjectBundle, NeededAssets>();

/** Cached for each bundle: the title preloads the same assets that the game then asks for. */
export function neededAssetsOf(bundle: ProjectBundle): NeededAssets {
  const needed = neededByBundle.get(bundle) ?? new NeededAssets(bundle);
  neededByBundle.set(bundle, needed);
  return needed;
}

function withoutCommands({ commands: _later, ...page }: EventPage): Omit<EventPage, "commands"> {
  return page;
}
