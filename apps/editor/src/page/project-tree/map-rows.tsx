import type { GameMap } from "@halvane/shared/model/maps";
import { memo, useEffect, useRef } from "react";
import { GlyphButton, RemoveButton } from "../form/button";
import { textSearch } from "../form/text-search";
import { useEditorStore } from "../store/editor-store";
import { deleteMap, duplicateMap } from "./map-actions";

export function MapRows({ maps, filter }: { maps: GameMap[]; filter: string }) {
  const activeMapId = useEditorStore((state) => state.activeMapId);
  const isFound = textSearch(filter);
  return maps
    .filter(({ name, folder }) => isFound(name) || isFound(folder))
    .map(({ id, name, folder }) => (
      <MapRow key={id} {...{ id, name, folder }} active={id === activeMapId} isOnly={maps.length <= 1} />
    ));
}

interface MapRowProps {
  id: string;
  name: string;
  folder: string;
  active: boolean;
  isOnly: boolean;
}

/** Memoized, because a project can have hundreds of maps. */
const MapRow = memo(function MapRow({ id, name, folder, active, isOnly }: MapRowProps) {
  const row = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (active) row.current?.scrollIntoView({ block: "nearest" });
  }, [active]);

  function removeMap() {
    const next = row.current?.nextElementSibling ?? row.current?.previousElementSibling;
    if (deleteMap(id)) next?.querySelector("button")?.focus();
  }

  return (
    <div ref={row} className="tree-map">
      <button
        type="button"
        className={`list-item tree-entry ${active ? "active" : ""}`}
        aria-current={active}
        title={folder ? `${name} · ${folder}` : name}
        onClick={() => useEditorStore.getState().setMap(id)}
      >
        <span className="tree-glyph" aria-hidden="true">
          ▦
        </span>
        <span className="tree-map-name">
          <span className="ellipsis">{name}</span>
          {folder && (
            <small className="muted ellipsis" aria-hidden="true">
              {folder}
            </small>
          )}
        </span>
      </button>
      <span className="tree-map-actions row-buttons">
        <GlyphButton
          glyph="⧉"
          label={`Duplicate ${name}`}
          title="Duplicate map"
          data-once
          onClick={() => duplicateMap(id)}
        />
        <RemoveButton
          label={`Delete ${name}`}
          title={isOnly ? "A project must have at least one map" : "Delete map"}
          disabled={isOnly}
          onClick={removeMap}
        />
      </span>
    </div>
  );
});
