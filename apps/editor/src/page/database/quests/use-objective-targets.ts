import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type { QuestObjective } from "@halvane/shared/model/quests";
import { useMemo } from "react";
import { useProject } from "../fields/record-form";

interface Target {
  id: string;
  name: string;
}
type ObjectiveKind = QuestObjective["type"];

/** The list that each kind of objective is about. Those about events begin with the maps. */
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

const eventsOf = (maps: readonly GameMap[]): Target[] =>
  maps.flatMap((map) => map.events.map(({ id, name }) => ({ id, name: `${name} · ${map.name}` })));

/** The records that an objective of this kind can count. */
export function useObjectiveTargets(kind: ObjectiveKind): readonly Target[] {
  const list = useProject(LISTS[kind]);
  const isAboutEvents = kind === "speak" || kind === "activate-event";
  return useMemo(() => (isAboutEvents ? eventsOf(list as readonly GameMap[]) : list), [list, isAboutEvents]);
}
