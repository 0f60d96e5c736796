import { skillFitsAction } from "@halvane/shared/combat/action-skills";
import type { Actor } from "@halvane/shared/model/actors";
import type { Skill } from "@halvane/shared/model/skills";
import type { ActionSlot } from "@halvane/shared/rules/equipment";
import { ACTION_SLOTS } from "../../core/action-slots";
import { t } from "../../core/runtime-text";
import { keyLetters } from "../../input/key-letters";
import { element } from "../element";
import { ChosenRow, moveBetweenPanes } from "./chosen-row";
import type { MenuScreen } from "./menu-stack";
import {
  besideList,
  createActions,
  createEmptyState,
  createMenuFooter,
  createMenuList,
  type Definition,
  definitionList,
} from "./menu-widgets";
import { type CharacterScreenDependencies, PartySwitcher } from "./party-switcher";
import { createScreenContent } from "./screen-content";

interface SkillsDependencies extends CharacterScreenDependencies {
  skillIds(actor: Actor): readonly string[];
  /** The skill that the player has bound to an attack key, if the actor can use it now. */
  binding(actor: Actor, slot: ActionSlot): string | undefined;
  /** The skill that the key uses without a binding. */
  automatic(actor: Actor, slot: ActionSlot): string | undefined;
  /** Without a skill, the key chooses one automatically again. */
  bind(actorId: string, slot: ActionSlot, skillId?: string): void;
}

const slotLabels = (): Record<ActionSlot, string> => ({
  melee: t("menu.skills.slotMelee", "Melee: Space / Square (Xbox X)"),
  ranged: t("menu.skills.slotRanged", "Ranged: {key} / Triangle (Xbox Y)", { key: keyLetters("KeyQ") }),
});

const keyHints = (): Record<ActionSlot, string> => ({
  melee: t("menu.skills.boundKeyMelee", "Space / Square / X"),
  ranged: t("menu.skills.boundKeyRanged", "{key} / Triangle / Y", { key: keyLetters("KeyQ") }),
});

/** The skills screen: shows a member's skills and binds them to the attack keys. */
export function createSkillsScreen(dependencies: SkillsDependencies): MenuScreen {
  const { bundle, actor, binding, automatic, assetUrl } = dependencies;
  const chosen = new ChosenRow(() => content);

  const skillOf = (skillId: string | undefined) => bundle.database.skills.find(({ id }) => id === skillId);

  const bindings = (): HTMLElement => {
    const labels = slotLabels();
    const rows = ACTION_SLOTS.map((slot): Definition => {
      const bound = skillOf(binding(actor(), slot));
      const picked = skillOf(automatic(actor(), slot));
      let text = t("menu.skills.bindingNone", "nothing");
      if (bound) text = bound.name;
      else if (picked) {
        text = t("menu.skills.bindingAutomatic", "{skill} (automatic)", { skill: picked.name });
      }
      const value = element("span", "", text);
      value.dataset.slot = slot;
      return [labels[slot], value];
    });
    return definitionList(rows, "runtime-skills__bindings");
  };

  const list = (known: readonly Skill[]): HTMLElement => {
    const hints = keyHints();
    return createMenuList(
      known.map((skill) => {
        const slot = ACTION_SLOTS.find((candidate) => binding(actor(), candidate) === skill.id);
        return {
          id: skill.id,
          label: skill.name,
          detail: describeSkill(skill),
          trailing: slot && hints[slot],
          iconUrl: assetUrl(skill.iconAssetId),
          current: skill.id === chosen.id,
          onSelect: () => chosen.choose(skill.id),
        };
      }),
      "runtime-skills__list",
    );
  };

  const actions = (skill: Skill): HTMLElement => {
    const labels = slotLabels();
    const choices = ACTION_SLOTS.filter((slot) => skillFitsAction(skill, slot)).map((slot) => {
      const isBound = binding(actor(), slot) === skill.id;
      return {
        id: `bind-${slot}`,
        label: isBound
          ? t("menu.skills.clearBinding", "Clear {slot}", { slot: labels[slot] })
          : t("menu.skills.createBinding", "Bind to {slot}", { slot: labels[slot] }),
        onSelect() {
          dependencies.bind(actor().id, slot, isBound ? undefined : skill.id);
          content.redraw();
        },
      };
    });
    return createActions(
      "runtime-skills__actions",
      t("menu.skills.actionsLabel", "{skill} actions", { skill: skill.name }),
      choices,
      skill.description ? [element("p", "runtime-skills__description", skill.description)] : [],
    );
  };

  const footer = (count: number): string => {
    const member = t("menu.skills.footerActor", "{name} Lv{level}", {
      name: dependencies.nameOf(actor()),
      level: dependencies.level(actor()),
    });
    const learned =
      count === 1
        ? t("menu.skills.learnedOne", "{count} skill learned", { count })
        : t("menu.skills.learnedMany", "{count} skills learned", { count });
    return `${member} · ${learned}`;
  };

  const switcher = new PartySwitcher(
    dependencies,
    () => content,
    () => {
      chosen.id = undefined;
    },
  );
  const content = createScreenContent("runtime-skills", () => {
    const known = dependencies.skillIds(actor()).flatMap((skillId) => skillOf(skillId) ?? []);
    const selected = known.find(({ id }) => id === chosen.id);
    chosen.id = selected?.id;
    return [
      ...switcher.tabs(),
      bindings(),
      ...(known.length === 0
        ? [createEmptyState(t("menu.skills.empty", "No skills learned yet."))]
        : [besideList(list(known), selected && actions(selected)), createMenuFooter(footer(known.length))]),
    ];
  });

  return {
    id: "skills",
    title: t("menu.skills.title", "Skills"),
    element: content.element,
    onResume: content.redraw,
    initialFocus: () => content.find(".runtime-menu-row"),
    onCancel: chosen.leave,
    onCursor: (direction) => moveBetweenPanes(content, chosen.id, direction) || switcher.onCursor(direction),
  };
}

/** Returns the skill's cost, cooldown and range in one line. */
export function describeSkill({ resourceCost, cooldownMs, range }: Skill): string {
  return [
    resourceCost > 0
      ? t("menu.skills.costMp", "{cost} MP", { cost: resourceCost })
      : t("menu.skills.costFree", "no cost"),
    cooldownMs > 0
      ? t("menu.skills.cooldownSeconds", "{seconds}s cooldown", { seconds: (cooldownMs / 1000).toFixed(1) })
      : t("menu.skills.cooldownNone", "no cooldown"),
    t("menu.skills.range", "range {range}", { range: Math.round(range) }),
  ].join(" · ");
}
