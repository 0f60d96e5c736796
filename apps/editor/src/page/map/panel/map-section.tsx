import {
  anchorOffset,
  clampMapSize,
  RESIZE_ANCHORS,
  resizeMapOnGround,
  shiftMapContents,
} from "@halvane/shared/maps/resize-map";
import { commonGround } from "@halvane/shared/maps/terrain/common-ground";
import { variantsOf } from "@halvane/shared/maps/terrain/materials";
import { type GameMap, MapSchema } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { humanize } from "@halvane/shared/text/humanize";
import { useMemo, useState } from "react";
import { Button } from "../../form/button";
import { ChoiceField } from "../../form/choice-field";
import { Checkbox } from "../../form/controls";
import { isEnterInField } from "../../form/leave-on-enter";
import { longestTextAt } from "../../form/schema-bounds";
import { TextField } from "../../form/text-field";
import { duplicateCurrentMap } from "../../project-tree/editing-actions";
import { editRecord } from "../../store/edit-record";
import { useMapEditor } from "../map-editor-state";
import { moveContents } from "../painting/move-contents";
import { materialName } from "../palette/terrain-brushes";
import { SizeFields } from "../size-fields";
import { PanelSection } from "./panel-section";

const LONGEST_FOLDER = longestTextAt(MapSchema, "folder");

const SHIFTS = [
  { arrow: "←", x: -1, y: 0 },
  { arrow: "→", x: 1, y: 0 },
  { arrow: "↑", x: 0, y: -1 },
  { arrow: "↓", x: 0, y: 1 },
];

interface MapSectionProps {
  map: GameMap;
  tileset: Tileset;
}

export function MapSection({ map, tileset }: MapSectionProps) {
  return (
    <PanelSection title="Map">
      <TextField
        label="Folder"
        data-field="map-folder"
        maxLength={LONGEST_FOLDER}
        placeholder="e.g. Chapter 1"
        value={map.folder}
        onChange={(text) => editRecord("maps", map.id, "Change map folder", { folder: text })}
      />
      <ResizeControls key={map.id} map={map} tileset={tileset} />
      <div className="button-row">
        {SHIFTS.map(({ arrow, x, y }) => (
          <Button
            key={arrow}
            small
            data-action={`map-shift-${x}-${y}`}
            onClick={() =>
              moveContents("Shift map contents", (current) => shiftMapContents(current, x, y), { x, y })
            }
          >
            Shift {arrow}
          </Button>
        ))}
      </div>
      <Button small data-action="map-duplicate" data-once onClick={() => duplicateCurrentMap("copy")}>
        Duplicate map
      </Button>
    </PanelSection>
  );
}

/** 0 stands for the map's own size. */
const SAME_SIZE = { width: 0, height: 0 };

/** Keeps typed sizes for one resize of this map only. A forgotten size could crop the map later. */
function ResizeControls({ map, tileset }: MapSectionProps) {
  const [typed, setTyped] = useState(SAME_SIZE);
  const { resizeAnchor, resizeFills } = useMapEditor();
  const { layers } = map;
  const ground = useMemo(() => commonGround({ layers }, tileset), [layers, tileset]);
  const width = typed.width || map.width;
  const height = typed.height || map.height;

  function resize() {
    const variants = resizeFills && ground ? variantsOf(ground, tileset) : [];
    const change = (current: GameMap) =>
      resizeMapOnGround(current, width, height, resizeAnchor, tileset, variants);
    moveContents("Resize map", change, {
      x: anchorOffset(resizeAnchor, map.width, clampMapSize(width), "x"),
      y: anchorOffset(resizeAnchor, map.height, clampMapSize(height), "y"),
    });
    setTyped(SAME_SIZE);
  }

  return (
    <>
      <div className="row">
        <SizeFields
          size={{ width, height }}
          onChange={(side) => setTyped({ ...typed, ...side })}
          onKeyDown={(event) => isEnterInField(event) && resize()}
        />
      </div>
      <div className="row resize-row">
        <ChoiceField
          label="Anchor"
          data-field="map-anchor"
          value={resizeAnchor}
          choices={RESIZE_ANCHORS.map((anchor) => [anchor, humanize(anchor)] as const)}
          onChoose={(anchor) => useMapEditor.setState({ resizeAnchor: anchor })}
        />
        <Button small data-action="map-resize" onClick={resize}>
          Resize
        </Button>
      </div>
      {ground && (
        <Checkbox
          label={`Fill new cells with ${materialName(ground)}`}
          checked={resizeFills}
          onChange={(resizeFills) => useMapEditor.setState({ resizeFills })}
        />
      )}
    </>
  );
}
