import { hasPartialFrames, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import {
  DEFAULT_FRAME_PIXELS,
  IMAGE_ROLES,
  isFramedRole,
  type SetupChange,
} from "@halvane/shared/assets/asset-setup";
import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import { useState } from "react";
import { Button } from "../form/button";
import { Select } from "../form/controls";
import { Field } from "../form/field";
import { NumberField } from "../form/number-field";
import { useEditorStore } from "../store/editor-store";
import { useTypedEdit } from "../store/use-typed-edit";
import { configurePicture, fittingColumns, takeAllColumns } from "./cut-sheet";
import { NewClipDialog } from "./new-clip-dialog";

/** Sets a picture's role and cuts it into frames. */
export function AssetSetup({ asset }: { asset: Asset }) {
  const [cutting, setCutting] = useState(false);
  const { role } = asset.metadata;
  const isOffered = IMAGE_ROLES.some((entry) => entry.role === role);
  return (
    <section className="stack">
      <Field label="Use as">
        <Select
          aria-label="Asset role"
          value={isOffered ? role : ""}
          onChange={({ target }) => configurePicture(asset.id, { role: target.value as AssetRole })}
        >
          {!isOffered && (
            <option value="" disabled>
              Choose how this image is used
            </option>
          )}
          {IMAGE_ROLES.map((entry) => (
            <option key={entry.role} value={entry.role}>
              {entry.label}
            </option>
          ))}
        </Select>
      </Field>
      {role === "tileset" && <WayToMaps asset={asset} />}
      {isFramedRole(role) && (
        <>
          <FrameFields asset={asset} />
          <Button onClick={() => setCutting(true)}>Create animation</Button>
        </>
      )}
      {cutting && <NewClipDialog asset={asset} onClose={() => setCutting(false)} />}
    </section>
  );
}

/** Explains how to use the picture on maps: the project needs a tileset with this picture. */
function WayToMaps({ asset: { id } }: { asset: Asset }) {
  const tilesets = useEditorStore(({ openedProject }) => openedProject?.bundle.tilesets);
  if (tilesets?.some(({ assetId }) => assetId === id)) return null;
  return (
    <p className="panel-note">
      To paint with it, choose it as the <em>Image</em> of a tileset that you don’t need, in{" "}
      <em>Map ▸ Tileset Editor</em>.
    </p>
  );
}

function FrameFields({ asset }: { asset: Asset }) {
  const { metadata } = asset;
  const project = useEditorStore((state) => state.openedProject!.bundle);
  const typed = useTypedEdit();
  const { width, height } = metadata;
  const { columns, rows } = spriteSheetGrid(asset);
  const frameWidth = metadata.frameWidth ?? width ?? DEFAULT_FRAME_PIXELS;
  const frameHeight = metadata.frameHeight ?? height ?? DEFAULT_FRAME_PIXELS;
  const screen = project.manifest.settings.display.resolution;
  const change = (next: SetupChange) => typed.edit(() => configurePicture(asset.id, next));
  return (
    <fieldset className="frame-fields stack" onFocus={typed.onFocus}>
      <div className="form-grid">
        <NumberField
          label="Frame width"
          whole
          min={1}
          value={frameWidth}
          onChange={(next) => change({ frameWidth: next })}
        />
        <NumberField
          label="Frame height"
          whole
          min={1}
          value={frameHeight}
          onChange={(next) => change({ frameHeight: next })}
        />
        <NumberField
          label="Foot origin X"
          value={metadata.originX ?? (metadata.frameWidth ?? DEFAULT_FRAME_PIXELS) / 2}
          onChange={(originX) => change({ originX })}
        />
        <NumberField
          label="Foot origin Y"
          value={metadata.originY ?? metadata.frameHeight ?? DEFAULT_FRAME_PIXELS}
          onChange={(originY) => change({ originY })}
        />
      </div>
      <p className="panel-note">
        {columns} columns × {rows} rows · {columns * rows} frames. Frame numbers start at 0. Set the origin at
        the character’s feet.
      </p>
      {fittingColumns(project, asset) !== columns && (
        <Button onClick={() => takeAllColumns(asset)}>Use all columns</Button>
      )}
      {(frameWidth > screen.width || frameHeight > screen.height) && (
        <p className="notice notice-warning" role="alert">
          Larger than the game’s screen. Enter the size of one frame, or import a smaller picture.
        </p>
      )}
      {hasPartialFrames(metadata) && (
        <p className="notice notice-warning" role="alert">
          This grid leaves unused pixels at an edge. Check the frame size before creating clips.
        </p>
      )}
    </fieldset>
  );
}
