import type { Asset } from "@halvane/shared/model/assets";
import { type ReactNode, useMemo, useState } from "react";
import { RecordField } from "../../form/record-field";
import { useProject } from "../fields/record-form";
import { PictureGallery } from "./picture-gallery";
import { Thumbnail } from "./thumbnail";

interface AssetPickerProps {
  label: string;
  help?: ReactNode;
  error?: ReactNode;
  /** The stored id, even if its asset is missing. */
  value: string | undefined;
  offers: (asset: Asset) => boolean;
  /** Called with undefined when the author chooses "None". */
  onChange: (id: string | undefined) => void;
}

/** Chooses a picture or sound by name; pictures can also be chosen in a gallery. */
export function AssetPicker({ value, offers, onChange, ...frame }: AssetPickerProps) {
  const assets = useProject((bundle) => bundle.assets);
  const chosen = useMemo(() => assets.find(({ id }) => id === value), [assets, value]);
  const offered = useMemo(
    () => assets.filter((asset) => offers(asset) || asset === chosen),
    [assets, offers, chosen],
  );
  const [isBrowsing, setBrowsing] = useState(false);
  const hasPictures = offered[0]?.type === "image";
  return (
    <div className="asset-picker row">
      {hasPictures && (
        <button
          type="button"
          className="picture-button"
          aria-label={`Browse pictures: ${frame.label}`}
          title="Browse pictures"
          onClick={() => setBrowsing(true)}
        >
          {chosen ? <Thumbnail asset={chosen} size={44} /> : <span className="thumbnail-empty">◇</span>}
        </button>
      )}
      <RecordField
        {...frame}
        value={value}
        records={offered}
        none="None"
        onChoose={(id) => onChange(id || undefined)}
      />
      {isBrowsing && (
        <PictureGallery
          title={frame.label}
          pictures={offered}
          chosenId={value}
          onChoose={onChange}
          onClose={() => setBrowsing(false)}
        />
      )}
    </div>
  );
}
