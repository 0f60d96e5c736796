import type { GameMap } from "@halvane/shared/model/maps";
import { GlyphButton } from "../form/button";
import { useEditorStore } from "../store/editor-store";
import { deleteMap, duplicateMap } from "./map-actions";

export function MapRows({ maps, filter }: { maps: GameMap[]; filter: string }) {
  const activeMapId = useEditorStore((state) => state.activeMapId);
  const setMap = useEditorStore((state) => state.setMap);
  const isLast = maps.length <= 1;
  const wanted = filter.toLowerCase();

  return maps
    .filter((map) => map.name.toLowerCase().includes(wanted))
    .map(({ id, name }) => (
      <div key={id} className="tree-map">
        <button
          type="button"
          className={`list-item tree-entry ${id === activeMapId ? "active" : ""}`}
          aria-current={id === activeMapId}
          title={name}
          onClick={() => setMap(id)}
        >
          <span className="tree-glyph" aria-hidden="true">
            ▦
          </span>
          <span className="ellipsis">{name}</span>
        </button>
        <span className="tree-map-actions">
          <GlyphButton
            glyph="⧉"
            label={`Duplicate ${name}`}
            title="Duplicate map"
            onClick={() => duplicateMap(id)}
          />
          <GlyphButton
            glyph="×"
            label={`Delete ${name}`}
            title={isLast ? "A project must have at least one map" : "Delete map"}
            disabled={isLast}
            onClick={() => deleteMap(id)}
          />
        </span>
      </div>
    ));
}
