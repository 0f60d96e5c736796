import { spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { type Asset, AssetSchema } from "@halvane/shared/model/assets";
import { allOf } from "@halvane/shared/text/listed";
import { sharingFile } from "../animation/paint/shared-pixels-note";
import { renameSound } from "../audio/sound-settings";
import { Button } from "../form/button";
import { isMac } from "../form/command-key";
import { Checkbox } from "../form/controls";
import { recordFaults } from "../form/record-faults";
import { TextField } from "../form/text-field";
import { editRecord } from "../store/edit-record";
import { useEditorStore } from "../store/editor-store";
import { AssetPicture } from "./asset-picture";
import { AssetSetup } from "./asset-setup";
import { duplicateReference, removeAsset, revealAsset } from "./catalog-edits";
import { roleLabel } from "./role-labels";

export function AssetDetails({ asset }: { asset: Asset }) {
  const edit = (label: string, change: Partial<Asset>) => editRecord("assets", asset.id, label, change);
  return (
    <>
      <div className="asset-preview">
        <AssetPicture asset={asset} />
      </div>
      <TextField
        label="Name"
        error={recordFaults(AssetSchema.pick({ name: true }), asset).get("name")}
        value={asset.name}
        onChange={(name) => renameSound("Rename asset", asset, name)}
      />
      {asset.type === "image" && <AssetSetup asset={asset} />}
      <Properties asset={asset} />
      <Checkbox
        label="Favorite"
        checked={asset.favorite}
        onChange={(favorite) => edit("Toggle asset favorite", { favorite })}
      />
      <div className="stack">
        <Button onClick={() => revealAsset(asset)}>Reveal in {isMac ? "Finder" : "File Explorer"}</Button>
        <Button data-once onClick={() => duplicateReference(asset)}>
          Duplicate Reference
        </Button>
        <Button look="danger" onClick={() => removeAsset(asset)}>
          Remove from Project
        </Button>
      </div>
      <SharedFile asset={asset} />
      {asset.type === "font" && (
        <p className="panel-note">Games use this font only for letters that their own fonts lack.</p>
      )}
      <p className="panel-note">
        Removing an asset keeps its copied file on disk so accidental removals remain recoverable.
      </p>
    </>
  );
}

function SharedFile({ asset }: { asset: Asset }) {
  const assets = useEditorStore(({ openedProject }) => openedProject?.bundle.assets);
  const others = sharingFile(assets ?? [], asset).map(({ name }) => `"${name}"`);
  if (others.length === 0) return null;
  return (
    <p className="panel-note">Shares its file with {allOf(others)}: painting one changes all of them.</p>
  );
}

function Properties({ asset }: { asset: Asset }) {
  const { role, width, height, originX, originY, licenseId } = asset.metadata;
  const rows: [string, string | false | undefined][] = [
    ["Identifier", asset.id],
    ["Type", asset.type],
    ["Category", asset.category],
    ["Path", asset.path],
    ["Source", asset.source],
    ["Role", role && roleLabel(role)],
    ["Image", width !== undefined && height !== undefined && `${width} × ${height}px`],
    ["Frames", frameSummary(asset)],
    ["Origin", originX !== undefined && originY !== undefined && `${originX}, ${originY}`],
    ["License", licenseId],
  ];
  return (
    <dl className="properties">
      {rows.map(
        ([name, value]) =>
          value && (
            <div key={name} className="property">
              <dt>{name}</dt>
              <dd title={value}>{value}</dd>
            </div>
          ),
      )}
    </dl>
  );
}

function frameSummary(asset: Asset): string | undefined {
  if (!asset.metadata.frameWidth || !asset.metadata.frameHeight) return;
  const { frameWidth, frameHeight, columns, rows } = spriteSheetGrid(asset);
  return `${frameWidth} × ${frameHeight}px · ${columns * rows} (${columns} × ${rows} grid)`;
}
