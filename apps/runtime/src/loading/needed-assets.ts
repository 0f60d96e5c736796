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
import { assetsToBring, isNamedByRules } from "./assets-in-play";
import { type ClipFilter, namedRecordsOf } from "./named-records";

/** What the player can do wherever he is; the others belong to fights, and to what follows them. */
const SOUNDS_OF_A_WALK = [
  DEFAULT_SOUNDS.swing,
  DEFAULT_SOUNDS.shot,
  DEFAULT_SOUNDS.spell,
  DEFAULT_SOUNDS.healing,
  DEFAULT_SOUNDS.confirmation,
  // Lava and thorns hurt, too.
  DEFAULT_SOUNDS.partyHurt,
];
/** What people and things on a map do while nobody tells them to. */
const ACTIONS_IN_SIGHT = ["idle", "walk", "run", "interact", "opening"];

/**
 * Tells which pictures and sounds a moment of play can show, so that the game waits for these alone. A place, a scene
 * and a fight each answer for all that can come in them. Music is read when it is played.
 */
class NeededAssets {
  readonly #bundle: ProjectBundle;
  readonly #records: ReturnType<typeof namedRecordsOf>;
  readonly #assets: readonly Asset[];
  readonly #found = new WeakMap<object, readonly Asset[]>();

  constructor(bundle: ProjectBundle) {
    this.#bundle = bundle;
    this.#records = namedRecordsOf(bundle);
    this.#assets = assetsToBring(bundle);
  }

  /** Where a game in this state goes on. */
  toGoOn(state: RuntimeState): Asset[] {
    const map = recordsOf(this.#bundle).maps.get(state.currentMapId);
    return [...this.#everywhere(state), ...(map ? this.onArrival(map) : [])];
  }

  /** The map as one comes to it, with the scenes that begin there by themselves. */
  onArrival(map: GameMap): readonly Asset[] {
    return this.#findOnce(map.events, () => this.#inSight(map));
  }

  /** Whatever the commands can show, also those behind a choice. */
  inScene(commands: readonly EventCommand[]): readonly Asset[] {
    return this.#findOnce(commands, () => this.#named(commands));
  }

  inFight(enemyIds: readonly string[], troop?: EnemyTroop): Asset[] {
    return this.#named([enemyIds, troop, DEFAULT_SOUNDS]);
  }

  /** Everything, in the order in which a player can come to it from this map. Each map is looked through in its turn. */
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
    // A save may lie on a map that no way leads to any more.
    yield* this.#assets;
  }

  /** The party with all that it has and how it has changed, the menus, and what the rules bring. */
  #everywhere(state: RuntimeState): Asset[] {
    const { gui, visualTheme, assets } = this.#bundle;
    const names = [state, Object.keys(state.inventory), Object.keys(state.quests)];
    return [
      ...assets.filter(isNamedByRules),
      ...this.#named([gui, visualTheme, SOUNDS_OF_A_WALK, findFootstep(assets), names]),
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

/** One for each bundle: the title looks ahead with what the game then asks again. */
export function neededAssetsOf(bundle: ProjectBundle): NeededAssets {
  const needed = neededByBundle.get(bundle) ?? new NeededAssets(bundle);
  neededByBundle.set(bundle, needed);
  return needed;
}

function withoutCommands({ commands: _later, ...page }: EventPage): Omit<EventPage, "commands"> {
  return page;
}
