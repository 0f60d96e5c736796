import { characterCells } from "@halvane/shared/animation/sheet-grid";
import { createInitialEventState } from "@halvane/shared/events/state";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEffect, useMemo, useState } from "react";
import { useShallow } from "zustand/react/shallow";
import { assetImage, usePictureRevisions } from "../../images/asset-image";
import { type EventSpritePreview, eventSpriteAssets } from "./event-sprites";
import { type EventVisual, resolveEventVisual } from "./event-visuals";

const NO_PREVIEWS: ReadonlyMap<string, EventSpritePreview> = new Map();

/** Returns each event's look at the start of a game, and the sprite sheets that have been loaded so far. */
export function useEventSprites(bundle: ProjectBundle, { id, events }: Pick<GameMap, "id" | "events">) {
  const { animations, assets, database, manifest } = bundle;
  // biome-ignore lint/correctness/useExhaustiveDependencies: painting makes a new bundle, and only these records decide what events look like.
  const visuals = useMemo(() => {
    const state = createInitialEventState(bundle);
    const resolved = new Map<string, EventVisual>();
    for (const event of events) {
      const visual = resolveEventVisual(event, bundle, state);
      if (visual) resolved.set(event.id, visual);
    }
    return resolved;
  }, [events, animations, assets, database, manifest]);

  // The list stays the same while an event's name is typed. Otherwise, each letter would retry missing sheets.
  const sheets = useShallow(() => eventSpriteAssets(visuals, assets))(undefined);
  const written = usePictureRevisions(useShallow((revisions) => sheets.map(({ path }) => revisions[path])));
  return { visuals, previews: usePreviews(id, sheets, written) };
}

/**
 * A separate function, because an effect's closure keeps all variables around it in memory. In `useEventSprites`,
 * this would include the whole project for as long as the map is open.
 */
function usePreviews(mapId: string, sheets: readonly Asset[], written: readonly unknown[]) {
  const [previews, setPreviews] = useState(NO_PREVIEWS);
  // biome-ignore lint/correctness/useExhaustiveDependencies: missing sheets are read again when another map opens, and written ones when they change.
  useEffect(() => {
    let superseded = false;
    const loads = sheets.map(async (asset) => {
      const { image } = await assetImage(asset);
      return [asset.id, { image, ...characterCells(asset, image) }] as const;
    });
    Promise.allSettled(loads).then((results) => {
      if (superseded) return;
      setPreviews(
        new Map(results.flatMap((result) => (result.status === "fulfilled" ? [result.value] : []))),
      );
    });
    return () => {
      superseded = true;
    };
  }, [mapId, sheets, written]);
  return previews;
}
