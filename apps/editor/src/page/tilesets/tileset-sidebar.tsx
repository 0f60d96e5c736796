import { geometryOf, sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { NumberInput, Select, Slider } from "../form/controls";
import { Field } from "../form/field";
import { useTilesetAsset } from "../images/use-tileset-image";
import { useEditorStore } from "../store/editor-store";
import { editTileset } from "./edit-tileset";
import { within } from "./tile-values";

const GEOMETRY_FIELDS = [
  { field: "tileWidth", label: "Tile width", min: 4, max: 512 },
  { field: "tileHeight", label: "Tile height", min: 4, max: 512 },
  { field: "margin", label: "Margin", min: 0, max: 512 },
  { field: "spacing", label: "Spacing", min: 0, max: 512 },
  { field: "columns", label: "Columns", min: 1, max: 1024 },
] as const;

interface TilesetSidebarProps {
  tileset: Tileset;
  onChoose: (tilesetId: string) => void;
  zoom: number;
  onZoom: (zoom: number) => void;
}

export function TilesetSidebar({ tileset, onChoose, zoom, onZoom }: TilesetSidebarProps) {
  const { tilesets, assets } = useEditorStore((state) => state.openedProject!.bundle);
  return (
    <aside className="tileset-sidebar">
      <Field label="Tileset">
        <Select data-field="tileset" value={tileset.id} onChange={({ target }) => onChoose(target.value)}>
          {tilesets.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </Select>
      </Field>
      <h3>Sheet</h3>
      <Field label="Image">
        <Select
          data-field="tileset-asset"
          value={tileset.assetId ?? ""}
          onChange={({ target }) =>
            editTileset(tileset.id, "Change tileset image", (draft) => {
              if (target.value) draft.assetId = target.value;
              else delete draft.assetId;
            })
          }
        >
          <option value="">None (flat colours)</option>
          {assets
            .filter((asset) => asset.type === "image")
            .map(({ id, name }) => (
              <option key={id} value={id}>
                {name}
              </option>
            ))}
        </Select>
      </Field>
      <div className="tileset-geometry" key={tileset.id}>
        {GEOMETRY_FIELDS.map(({ field, label, min, max }) => (
          <Field key={field} label={label}>
            <NumberInput
              data-field={`tileset-${field}`}
              min={min}
              max={max}
              value={tileset[field]}
              onChange={({ target }) => {
                const value = Math.round(Number(target.value));
                if (!Number.isFinite(value)) return;
                editTileset(tileset.id, `Change tileset ${label.toLowerCase()}`, (draft) => {
                  draft[field] = within(value, min, max);
                });
              }}
            />
          </Field>
        ))}
      </div>
      <SheetCapacity tileset={tileset} />
      <Field label="Zoom">
        <Slider
          data-field="tileset-zoom"
          min={1}
          max={6}
          step={1}
          value={zoom}
          onChange={({ target }) => onZoom(Number(target.value))}
        />
      </Field>
    </aside>
  );
}

function SheetCapacity({ tileset }: { tileset: Tileset }) {
  const { width, height } = useTilesetAsset(tileset)?.metadata ?? {};
  if (!width || !height) return null;
  const { columns, rows, total } = sheetCapacity(geometryOf(tileset), width, height);
  return (
    <p className="panel-note">
      The sheet holds {columns} × {rows} = {total} whole tiles.
      {columns !== tileset.columns && ` Columns is set to ${tileset.columns}.`}
    </p>
  );
}
