import type { GameMap } from "@halvane/shared/model/maps";
import { Fragment } from "react";
import { InspectorHeading } from "./inspector-heading";

export function TileInspector({ map, x, y }: { map: GameMap | undefined; x: number; y: number }) {
  const index = map ? y * map.width + x : 0;
  return (
    <>
      <InspectorHeading type="Map Tile" name={`(${x}, ${y})`} />
      <dl className="properties">
        <dt>Collision</dt>
        <dd>{map?.collision[index] ? "Blocked" : "Passable"}</dd>
        <dt>Region</dt>
        <dd>{map?.regions[index] ?? 0}</dd>
        {map?.layers.map((layer) => (
          <Fragment key={layer.id}>
            <dt>{layer.name}</dt>
            <dd>Tile {layer.data[index] ?? -1}</dd>
          </Fragment>
        ))}
      </dl>
    </>
  );
}
