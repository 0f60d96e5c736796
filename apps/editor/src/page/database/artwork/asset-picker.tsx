import type { Asset } from "@halvane/shared/model/assets";
import { type ReactNode, useMemo } from "react";
import { RecordField } from "../../form/record-field";
import { useProject } from "../fields/record-form";
import { Thumbnail } from "./thumbnail";

interface AssetPickerProps {
  label: string;
  help?: ReactNode;
  error?: ReactNode;
  /** The stored id, also of an asset that is gone. */
  value: string | undefined;
  offers: (asset: Asset) => boolean;
  /** Without an id the record names no asset any more. */
  onChange: (id: string | undefined) => void;
}

/** Chooses a picture or sound of the project by name, and shows the chosen picture. */
export function AssetPicker({ value, offers, onChange, ...frame }: AssetPickerProps) {
  const assets = useProject((bundle) => bundle.assets);
  const chosen = useMemo(() => assets.find(({ id }) => id === value), [assets, value]);
  const offered = useMemo(
    () => assets.filter((asset) => offers(asset) || asset === chosen),
    [assets, offers, chosen],
  );
  return (
    <div className="asset-picker">
      {chosen?.type === "image" && <Thumbnail asset={chosen} size={44} />}
      <RecordField
        {...frame}
        value={value}
        records={offered}
        none="None"
        onChoose={(id) => onChange(id || undefined)}
      />
    </div>
  );
}
