import { MAX_MAP_SIZE, MIN_MAP_SIZE } from "@halvane/shared/maps/resize-map";
import type { KeyboardEventHandler } from "react";
import { NumberField } from "../form/number-field";

interface SizeFieldsProps {
  size: { width: number; height: number };
  onChange: (side: { width?: number; height?: number }) => void;
  onKeyDown?: KeyboardEventHandler;
}

export function SizeFields({ size, onChange, onKeyDown }: SizeFieldsProps) {
  return (["width", "height"] as const).map((side) => (
    <NumberField
      key={side}
      label={side === "width" ? "Width" : "Height"}
      data-field={`map-${side}`}
      asTyped
      whole
      min={MIN_MAP_SIZE}
      max={MAX_MAP_SIZE}
      value={size[side]}
      onChange={(length) => onChange({ [side]: length })}
      onKeyDown={onKeyDown}
    />
  ));
}
