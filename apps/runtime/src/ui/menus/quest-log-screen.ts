/*
 * Builds the quest log: tabs by quest state, the list of the open tab and the details of the
 * chosen quest. The open tab and the chosen quest live in two helper objects, which also take the
 * cancel and the directions. States and progress are not stored but asked for on each draw, so a
 * redraw on resume is enough to show what has changed. List and details are derived from the same
 * filtered quests, so they can't disagree.
 */
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Quest, QuestObjective, QuestState } from "@halvane/shared/model/quests";
import { type ObjectiveProgress, objectiveProgress, visibleObjectives } from "@halvane/shared/rules/quests";
import { t } from "../../core/runtime-text";
import { element } from "../element";
import { CategoryTabs } from "./category-tabs";
import { ChosenRow } from "./chosen-row";
import type { MenuScreen } from "./menu-stack";
import {
  besideList,
  createEmptyState,
  createMenuFooter,
  createMenuList,
  type MenuOption,
} from "./menu-widgets";
import { createScreenContent } from "./screen-content";

interface QuestLogDependencies {
  bundle: ProjectBundle;
  state(questId: string): QuestState;
  progress(questId: string): ObjectiveProgress;
}

/**
 * The id is itself a quest state, so a tab lists the quests whose state equals its id.
 */
interface QuestTab {
  id: QuestState;
  label: string;
  empty: string;
}

/**
 * A function, so that the texts are looked up when a screen is created and not when the module
 * loads. The return type promises at least one tab.
 */
const questTabs = (): [QuestTab, ...QuestTab[]] => [
  {
    id: "active",
    label: t("menu.quests.tabActive", "Active"),
    empty: t("menu.quests.emptyActive", "No quests underway."),
  },
  {
    id: "complete",
    label: t("menu.quests.tabComplete", "Completed"),
    empty: t("menu.quests.emptyComplete", "No completed quests."),
  },
  {
    id: "failed",
    label: t("menu.quests.tabFailed", "Failed"),
    empty: t("menu.quests.emptyFailed", "No failed quests."),
  },
];

/** The quest log: active, completed and failed quests. */
export function createQuestLogScreen({ bundle, state, progress }: QuestLogDependencies): MenuScreen {
  // `content` is a const declared further down, so both helpers get a function that returns it.
  // Calling that function before the declaration has run would throw.
  const chosen = new ChosenRow(() => content);
  const tabs = new CategoryTabs(questTabs(), chosen, () => content);
  const { quests, items } = bundle.database;

  // Keeps the database's order. A quest whose state has no tab is listed nowhere, but still counts
  // in the footer's total.
  const questsIn = (questState: QuestState) => quests.filter(({ id }) => state(id) === questState);

  // A quest without a category shows its description as the second line. Objective counts appear
  // only in the active tab.
  const option = (quest: Quest): MenuOption => ({
    id: quest.id,
    label: quest.name,
    detail: quest.category || quest.description,
    trailing: tabs.active.id === "active" ? objectivesDone(quest, progress(quest.id)) : undefined,
    current: quest.id === chosen.id,
    onSelect: () => chosen.choose(quest.id),
  });

  const content = createScreenContent("runtime-quests", () => {
    const listed = questsIn(tabs.active.id);
    // Undefined if nothing is chosen or the chosen quest isn't in this tab, for example because
    // its state has changed. The list then stands without details.
    const selected = listed.find(({ id }) => id === chosen.id);
    const tabBar = tabs.bar(({ id }) => questsIn(id).length);
    // The tab bar stays, so that the player can still get to the other tabs.
    if (listed.length === 0) return [tabBar, createEmptyState(tabs.active.empty)];
    return [
      tabBar,
      besideList(
        createMenuList(listed.map(option), "runtime-quests__list"),
        selected && questDetail(selected, progress(selected.id), items),
      ),
      createMenuFooter(
        t("menu.quests.completedOfTotal", "{done} of {total} quests completed", {
          done: questsIn("complete").length,
          total: quests.length,
        }),
      ),
    ];
  });

  return {
    id: "quests",
    title: t("menu.quests.title", "Quests"),
    element: content.element,
    onResume: content.redraw,
    // An empty tab has no rows, so the focus goes to a tab instead.
    initialFocus: () => content.find(".runtime-menu-row") ?? content.find(".runtime-menu-tab"),
    onCancel: chosen.leave,
    onCursor: tabs.onCursor,
  };
}

/**
 * Progress beyond the required amount still counts as done: with 3 required, 3 and 4 are done and
 * 2 is not.
 */
function isDone(objective: QuestObjective, progress: ObjectiveProgress): boolean {
  return objectiveProgress(objective, progress) >= objective.requiredAmount;
}

/**
 * Optional objectives count on neither side. With two required and one optional, finishing the
 * optional one and one other gives 1/2. Objectives that aren't revealed yet are included, so the
 * total can exceed the lines in the details.
 */
function objectivesDone({ objectives }: Quest, progress: ObjectiveProgress): string {
  const required = objectives.filter(({ optional }) => !optional);
  return t("menu.quests.objectivesDone", "{done}/{total} objectives", {
    done: required.filter((objective) => isDone(objective, progress)).length,
    total: required.length,
  });
}

function questDetail(
  quest: Quest,
  progress: ObjectiveProgress,
  items: ProjectBundle["database"]["items"],
): HTMLElement {
  const visible = visibleObjectives(quest, progress);
  // Only the number of unrevealed objectives is shown, not their text: five objectives with three
  // visible leave 2.
  const hidden = quest.objectives.length - visible.length;
  // Amounts of 0 are left out, and without any reward the heading goes too. An item id that isn't
  // in the database is shown as it is, and an id listed twice appears twice.
  const rewards = [
    ...(quest.rewardExperience > 0
      ? [t("menu.quests.rewardExperience", "{amount} EXP", { amount: quest.rewardExperience })]
      : []),
    ...(quest.rewardCurrency > 0
      ? [t("menu.quests.rewardCurrency", "{amount} currency", { amount: quest.rewardCurrency })]
      : []),
    ...quest.rewardItemIds.map((itemId) => items.find(({ id }) => id === itemId)?.name ?? itemId),
  ];
  const detail = element("div", "runtime-quests__detail", [
    element("p", "runtime-quests__description", quest.description),
    element(
      "ul",
      "runtime-quests__objectives",
      visible.map((objective) => objectiveLine(objective, progress)),
    ),
    ...(hidden > 0 ? [element("p", "runtime-quests__hidden", hiddenObjectives(hidden))] : []),
    ...(rewards.length > 0
      ? [
          element("h3", "", t("menu.quests.rewards", "Rewards")),
          element("p", "runtime-quests__rewards", rewards.join(" · ")),
        ]
      : []),
  ]);
  detail.dataset.questDetail = quest.id;
  // Focusable, so that keyboards and gamepads can scroll through long descriptions.
  detail.tabIndex = 0;
  return detail;
}

function objectiveLine(objective: QuestObjective, progress: ObjectiveProgress): HTMLElement {
  const { id, description, optional, requiredAmount } = objective;
  const done = isDone(objective, progress);
  const text = optional
    ? t("menu.quests.objectiveOptional", "{objective} (optional)", { objective: description })
    : description;
  let count = done ? "✓" : "—";
  // A counter replaces the mark even when the objective is done, so a finished one with three
  // steps can read 3/3. An objective that needs just one keeps the tick or dash.
  if (requiredAmount > 1) count = `${objectiveProgress(objective, progress)}/${requiredAmount}`;
  const line = element("li", "", [element("span", "", text), element("span", "", count)]);
  line.dataset.objectiveId = id;
  // The attribute is missing, not "false", on open objectives, so a selector can test for its
  // presence.
  if (done) line.dataset.done = "true";
  return line;
}

/**
 * Singular and plural are separate whole sentences, so each can be translated on its own. 0
 * doesn't get here, because the caller leaves the line out.
 */
function hiddenObjectives(count: number): string {
  return count === 1
    ? t("menu.quests.hiddenOne", "{count} objective not yet revealed.", { count })
    : t("menu.quests.hiddenMany", "{count} objectives not yet revealed.", { count });
}
