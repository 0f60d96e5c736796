import type { Actor } from "@halvane/shared/model/actors";
import { STAT_KEYS, type StatKey, type Stats } from "@halvane/shared/model/stats";
import { equippedItems } from "@halvane/shared/rules/equipment";
import { experienceForLevel, levelProgress, maximumLevel } from "@halvane/shared/rules/levels";
import { t } from "../../core/runtime-text";
import { element } from "../element";
import { scrollText } from "../scroll-text";
import type { MenuScreen } from "./menu-stack";
import { createMenuFooter, type Definition, definitionList } from "./menu-widgets";
import { type CharacterScreenDependencies, PartySwitcher } from "./party-switcher";
import { createScreenContent } from "./screen-content";

interface StatusDependencies extends CharacterScreenDependencies {
  experience(actor: Actor): number;
  stats(actor: Actor): Stats;
  vitals(actor: Actor): { hp: number; mp: number };
  statusEffectIds(actor: Actor): readonly string[];
  /** Only known for members in battle. */
  statusRemainingMs(actor: Actor, statusId: string): number | undefined;
  portraitUrl(actor: Actor): string | undefined;
}

const SHEET = ".runtime-status__sheet";

const grouped = (amount: number) => Math.round(amount).toLocaleString();

const statNames = (): Record<StatKey, string> => ({
  maxHp: t("menu.status.statMaxHp", "Max HP"),
  maxMp: t("menu.status.statMaxMp", "Max MP"),
  attack: t("menu.status.statAttack", "Attack"),
  defense: t("menu.status.statDefense", "Defense"),
  magicAttack: t("menu.status.statMagicAttack", "Magic Attack"),
  magicDefense: t("menu.status.statMagicDefense", "Magic Defense"),
  agility: t("menu.status.statAgility", "Agility"),
  movementSpeed: t("menu.status.statMoveSpeed", "Move Speed"),
  criticalChance: t("menu.status.statCriticalRate", "Critical Rate"),
  criticalDamage: t("menu.status.statCriticalDamage", "Critical Damage"),
});

/** The status screen: one party member's stats, equipment and statuses. */
export function createStatusScreen(dependencies: StatusDependencies): MenuScreen {
  const { actor } = dependencies;
  const switcher = new PartySwitcher(dependencies, () => content);
  const content = createScreenContent("runtime-status", () => [
    ...switcher.tabs(),
    sheet(dependencies),
    createMenuFooter(
      t("menu.status.footerTotalExperience", "Total EXP earned at this level: {total}", {
        total: grouped(experienceForLevel(actor(), dependencies.level(actor()))),
      }),
    ),
  ]);
  return {
    id: "status",
    title: t("menu.status.title", "Status"),
    element: content.element,
    onResume: content.redraw,
    initialFocus: () => content.find('[role="tab"][aria-selected="true"]') ?? content.find(SHEET),
    onCursor: (direction) => {
      if (direction !== "up" && direction !== "down") return switcher.onCursor(direction);
      content.find(SHEET)?.focus({ preventScroll: true });
      scrollText(content.element, direction);
      // Handled even at the end of the sheet. Otherwise the focus would jump back to the top.
      return true;
    },
  };
}

function sheet(dependencies: StatusDependencies): HTMLElement {
  const created = element("div", "runtime-status__sheet", [
    header(dependencies),
    ...experience(dependencies),
    definitionList(statRows(dependencies.stats(dependencies.actor())), "runtime-status__stats"),
    ...equipment(dependencies),
    element("h3", "", t("menu.status.statusEffects", "Status effects")),
    statusEffects(dependencies),
  ]);
  // Focusable, so that screen readers read it.
  created.tabIndex = 0;
  return created;
}

function header({ actor, level, stats, vitals, nameOf, portraitUrl }: StatusDependencies): HTMLElement {
  const shown = actor();
  const { maxHp, maxMp } = stats(shown);
  const { hp, mp } = vitals(shown);
  const name = nameOf(shown);
  const url = portraitUrl(shown);
  const portrait = element("img", "runtime-status__portrait");
  if (url) portrait.src = url;
  portrait.alt = t("menu.status.portraitAlt", "{name} portrait", { name });
  const vitalsLine = element(
    "p",
    "",
    t("menu.status.vitals", "HP {hp}/{maxHp}  ·  MP {mp}/{maxMp}", {
      hp: Math.round(hp),
      maxHp,
      mp: Math.round(mp),
      maxMp,
    }),
  );
  vitalsLine.dataset.field = "vitals";
  return element("div", "runtime-status__header", [
    ...(url ? [portrait] : []),
    element("div", "runtime-status__person", [
      element("strong", "", shown.nickname ? `${name} "${shown.nickname}"` : name),
      element("p", "runtime-status__level", t("menu.status.level", "Level {level}", { level: level(shown) })),
      vitalsLine,
    ]),
  ]);
}

function experience({ actor, level, experience }: StatusDependencies): HTMLElement[] {
  const shown = actor();
  const atCap = level(shown) >= maximumLevel(shown);
  const next = level(shown) + 1;
  const total = experience(shown);
  const line = element(
    "p",
    "runtime-status__exp",
    atCap
      ? t("menu.status.experienceAtCap", "EXP {experience} — maximum level", { experience: grouped(total) })
      : t("menu.status.experienceToNext", "EXP {experience} · {remaining} to level {level}", {
          experience: grouped(total),
          remaining: grouped(experienceForLevel(shown, next) - total),
          level: next,
        }),
  );
  line.dataset.field = "experience";
  const percent = Math.round(levelProgress(shown, total) * 100);
  const filled = element("div", "");
  filled.style.width = `${percent}%`;
  const bar = element("div", "runtime-status__bar", [filled]);
  bar.setAttribute("role", "progressbar");
  bar.setAttribute("aria-valuemin", "0");
  bar.setAttribute("aria-valuemax", "100");
  bar.setAttribute("aria-valuenow", String(percent));
  // Screen readers read this text with the sheet's other numbers.
  bar.ariaValueText = `${percent}%`;
  bar.setAttribute(
    "aria-label",
    t("menu.status.progressBarLabel", "Progress to level {level}", { level: atCap ? level(shown) : next }),
  );
  return [line, bar];
}

function statRows(stats: Stats): Definition[] {
  const names = statNames();
  return STAT_KEYS.map((stat) => {
    const isShare = stat === "criticalChance" || stat === "criticalDamage";
    return [names[stat], isShare ? stats[stat].toFixed(2) : String(Math.round(stats[stat]))];
  });
}

function equipment({ bundle, actor, loadout }: StatusDependencies): HTMLElement[] {
  const { equipSlots } = bundle.manifest.settings;
  if (equipSlots.length === 0) return [];
  const worn = loadout(actor());
  const rows = equipSlots.map((slot): Definition => {
    const [item] = equippedItems([slot], worn, bundle.database.items);
    return [slot.name, item?.name ?? "—"];
  });
  return [
    element("h3", "", t("menu.status.equipment", "Equipment")),
    definitionList(rows, "runtime-status__equipment"),
  ];
}

function statusEffects(dependencies: StatusDependencies): HTMLElement {
  const { bundle, actor, statusEffectIds, statusRemainingMs } = dependencies;
  const carried = statusEffectIds(actor());
  if (carried.length === 0) {
    const none = element("p", "runtime-menu-empty", t("menu.status.noStatusEffects", "None."));
    none.dataset.field = "statuses-empty";
    return none;
  }
  const rows = carried.map((statusId): Definition => {
    const remainingMs = statusRemainingMs(actor(), statusId);
    return [
      bundle.database.statusEffects.find(({ id }) => id === statusId)?.name ?? statusId,
      remainingMs === undefined
        ? t("menu.status.statusActive", "active")
        : t("menu.status.statusRemaining", "{seconds}s", { seconds: (remainingMs / 1000).toFixed(1) }),
    ];
  });
  return definitionList(rows, "runtime-status__statuses");
}
