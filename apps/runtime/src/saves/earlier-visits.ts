import { someCommand } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventPage } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { SaveData, SavedVisit } from "@halvane/shared/rules/save-data";
import { ARRIVAL_TRIGGERS } from "../core/arrival-triggers";
import { pageMark } from "../core/game-world";

const UNLIMITED = { width: 9999, height: 9999 };

/** Of saves that kept no more than where events stood. */
const NEARLY_FORGOTTEN: SavedVisit = {
  mapSize: UNLIMITED,
  hasWayOut: true,
  hasBegun: true,
  routes: {},
  playerOpacity: 1,
  followersVisible: true,
  zoom: 1,
  cameraRegionId: 0,
  isDark: false,
};

/**
 * The visit of a save, with the pages that its map had begun with. Earlier builds began with them again after each load,
 * and kept which of their commands to leave out then, or only whom these had led.
 */
export function visitOf(map: GameMap, { visit = NEARLY_FORGOTTEN, movedEvents }: SaveData): SavedVisit {
  if (visit.begun) return visit;
  const marks = new Set(visit.arranged ?? Object.keys(movedEvents));
  const begun = map.events.flatMap(({ id, pages }) =>
    pages.filter((page) => hasBegun(id, page, marks)).map((page) => pageMark(map.id, id, page.id)),
  );
  return { ...visit, begun };
}

function hasBegun(eventId: string, { trigger, commands }: EventPage, marks: ReadonlySet<string>): boolean {
  const [first] = commands;
  // They didn't keep the time that was left.
  if (!first || !ARRIVAL_TRIGGERS.includes(trigger) || someCommand(commands, isTimer)) return false;
  return (
    marks.has(`${eventId} ${fingerprint(JSON.stringify(first))}`) ||
    commands.some((command) => marks.has(whomItLeads(command, eventId)))
  );
}

const isTimer = ({ type }: EventCommand) => type === "startTimer";

function whomItLeads(command: EventCommand, eventId: string): string {
  if (!("target" in command) || !("kind" in command.target)) return "";
  const { target } = command;
  if (target.kind === "event") return target.eventId;
  return target.kind === "this-event" ? eventId : target.kind;
}

function fingerprint(text: string): string {
  let hash = 0;
  for (let index = 0; index < text.length; index += 1) {
    hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0;
  }
  return (hash >>> 0).toString(36);
}
