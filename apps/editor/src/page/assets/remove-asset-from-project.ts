import { hasNoGraphic } from "@halvane/shared/events/event-sprite";
import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { withoutRecord } from "../store/edit-record";

/**
 * Removes an asset from the project. Also removes its clips, its sound settings, and its uses in overlays, the theme
 * and map stamps, because the author couldn't change these afterwards. Other references stay, and Validation reports
 * them.
 */
export function removeAssetFromProject(draft: ProjectBundle, id: string): void {
  draft.assets = withoutRecord(draft.assets, id);
  if (draft.assets.some((asset) => asset.id === id)) return;
  draft.animations = draft.animations.filter((clip) => clip.assetId !== id);
  draft.audio = draft.audio.filter((entry) => entry.assetId !== id);
  for (const clip of draft.animations) {
    if (!clip.overlays?.some(({ assetId }) => assetId === id)) continue;
    clip.overlays = clip.overlays.filter(({ assetId }) => assetId !== id);
  }
  if (draft.visualTheme) clearUses(draft.visualTheme, id);
  for (const event of draft.mapStamps.flatMap(({ events }) => events)) {
    clearUses(event, id);
    for (const page of event.pages) {
      clearUses(page, id);
      visitCommands(page.commands, (command) => clearUses(command, id));
    }
  }
  for (const event of draft.maps.flatMap(({ events }) => events)) {
    if (event.spriteAssetId === id) leaveLookToPages(event);
    if (event.shadowAssetId === id) delete event.shadowAssetId;
  }
}

/**
 * Deletes a record's references to an asset. Fields with a purpose in their name, such as `panelAssetId`, are
 * optional in every record. A plain `assetId` is required, so it stays.
 */
function clearUses(record: object, id: string): void {
  for (const [field, value] of Object.entries(record)) {
    if (value === id && field.endsWith("AssetId")) delete (record as Record<string, unknown>)[field];
  }
}

/**
 * Moves an event's picture to its pages, where the Event Editor can change it. The event looks the same as before.
 */
function leaveLookToPages(event: MapEvent): void {
  const seenPages = event.pages.filter((page) => !hasNoGraphic(event, page));
  for (const field of ["spriteAssetId", "animationSetId"] as const) {
    const value = event[field];
    if (value === undefined) continue;
    for (const page of seenPages) page[field] ??= value;
    delete event[field];
  }
}
