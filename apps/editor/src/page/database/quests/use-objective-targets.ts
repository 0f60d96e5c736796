import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type { QuestObjective } from "@halvane/shared/model/quests";
import { useMemo } from "react";
import { eventChoices } from "../../events/event-places";
import { useProject } from "../fields/record-form";

interface Target {
  id: string;
  name: string;
}
type ObjectiveKind = QuestObjective["type"];

/** The records to choose from for each type of objective. For events, these are the maps that contain them. */
const LISTS: Record<ObjectiveKind, (bundle: ProjectBundle) => readonly Target[]> = {
  speak: ({ maps }) => maps,
  reach: ({ maps }) => maps,
  "defeat-enemy": ({ database }) => database.enemies,
  "collect-item": ({ database }) => database.items,
  "activate-event": ({ maps }) => maps,
  switch: ({ database }) => database.switches,
  variable: ({ database }) => database.variables,
  quest: ({ database }) => database.quests,
};

const isAboutEvents = (kind: ObjectiveKind) => kind === "speak" || kind === "activate-event";

/**
 * Whether the objective's event has no page with the trigger "Player interaction", so that the objective can't be
 * completed.
 */
export function lacksInteraction({ type, targetId }: QuestObjective, maps: readonly GameMap[]): boolean {
  if (!isAboutEvents(type)) return false;
  const targets = maps.flatMap(({ events }) => events.filter(({ id }) => id === targetId));
  const pages = targets.flatMap((event) => event.pages);
  return pages.length > 0 && pages.every(({ trigger }) => trigger !== "interaction");
}

/** The records that an objective of this type can refer to. */
export function useObjectiveTargets(kind: ObjectiveKind): readonly Target[] {
  const list = useProject(LISTS[kind]);
  const namesEvents = isAboutEvents(kind);
  return useMemo(() => (namesEvents ? eventChoices(list as readonly GameMap[]) : list), [list, namesEvents]);
}
