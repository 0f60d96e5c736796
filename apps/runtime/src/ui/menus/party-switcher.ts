/*
 * Switches the party member that a screen shows, by a click on a tab or by left and right. Both
 * ways run the same steps, which end in a redraw. The switcher stores no selection: it asks the
 * dependencies for the party and the shown member each time.
 */
import type { Actor } from "@halvane/shared/model/actors";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Loadout } from "@halvane/shared/rules/equipment";
import { t } from "../../core/runtime-text";
import type { PadDirection } from "../../input/gamepad-input";
import { stepOf } from "../focus-walk";
import { createTab, tabList } from "./menu-widgets";
import type { ScreenContent } from "./screen-content";

/** The dependencies of the screens that show one party member. */
export interface CharacterScreenDependencies {
  bundle: ProjectBundle;
  party(): readonly Actor[];
  /** The member that is shown. */
  actor(): Actor;
  setActor(actorId: string): void;
  nameOf(actor: Actor): string;
  level(actor: Actor): number;
  loadout(actor: Actor): Loadout;
  assetUrl(assetId: string | undefined): string | undefined;
}

/** Tabs that switch between party members. A hero without followers has none. */
export class PartySwitcher {
  readonly #dependencies: CharacterScreenDependencies;
  /**
   * Called only on a switch, so the content may be created after the switcher.
   */
  readonly #content: () => ScreenContent;
  readonly #onSwitch: () => void;

  constructor(
    dependencies: CharacterScreenDependencies,
    content: () => ScreenContent,
    onSwitch: () => void = () => {},
  ) {
    this.#dependencies = dependencies;
    this.#content = content;
    this.#onSwitch = onSwitch;
  }

  tabs(): HTMLElement[] {
    // Taken out of their object, these functions run without `this`, so implementations must not
    // rely on it.
    const { party, actor, nameOf } = this.#dependencies;
    const members = party();
    if (members.length < 2) return [];
    const tabs = members.map((member) => {
      const tab = createTab(nameOf(member), member.id === actor().id, () => this.#show(member.id));
      tab.dataset.actorId = member.id;
      return tab;
    });
    const bar = tabList(tabs, "runtime-party-switcher");
    bar.setAttribute("aria-label", t("menu.common.partySwitcherLabel", "Party member"));
    return [bar];
  }

  /**
   * An arrow function, so that it can be handed on as a callback and keep its `this`.
   */
  readonly onCursor = (direction: PadDirection): boolean => {
    const { party, actor } = this.#dependencies;
    if (direction === "up" || direction === "down" || party().length < 2) return false;
    this.#show(nextPartyMember(party(), actor().id, stepOf(direction)));
    return true;
  };

  /**
   * The member must be set before the redraw, which reads it. The hook runs in between and can
   * adjust the screen's state for the new member.
   */
  #show(actorId: string): void {
    this.#dependencies.setActor(actorId);
    this.#onSwitch();
    this.#content().redraw(`[data-actor-id="${actorId}"]`);
  }
}

export function nextPartyMember(
  members: readonly Pick<Actor, "id">[],
  activeId: string,
  step: 1 | -1,
): string {
  const active = members.findIndex(({ id }) => id === activeId);
  // Adding the length keeps the index from going negative: from the first of three, a step of -1
  // gives (0 - 1 + 3) % 3 = 2, the last. With no members the index is NaN, so the lookup fails and
  // the id stays.
  return members[(active + step + members.length) % members.length]?.id ?? activeId;
}
