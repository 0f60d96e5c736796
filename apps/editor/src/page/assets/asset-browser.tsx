import type { Asset } from "@halvane/shared/model/assets";
import type { RefObject } from "react";
import { listBox, listBoxEntry } from "../form/list-box";
import { useEditorStore } from "../store/editor-store";
import { useSelectionInSight } from "../view-state/list-memory";
import { showRow, useVirtualRows } from "../view-state/virtual-rows";
import { useColumns } from "../workbench/use-columns";
import { AssetPicture } from "./asset-picture";

export type AssetView = "grid" | "list";

interface AssetBrowserProps {
  /** Identifies the list's stored scroll position. */
  name: string;
  assets: readonly Asset[];
  view: AssetView;
  selectedId: string | undefined;
  scroller: RefObject<HTMLDivElement | null>;
}

const TILE_WIDTH = 138;
/** The padding above and below the rows, in pixels. */
const PADDING = 12;
const ROW_HEIGHT = { grid: 142, list: 66 };

/** The list of assets. Only the visible rows are rendered, and only their pictures are loaded. */
export function AssetBrowser(props: AssetBrowserProps) {
  const { name, assets, view, selectedId, scroller } = props;
  const fitting = useColumns(scroller, TILE_WIDTH, 0);
  const columns = view === "grid" ? fitting : 1;
  const selected = assets.findIndex(({ id }) => id === selectedId);
  return (
    <div
      ref={scroller}
      className="asset-scroller"
      data-work
      {...listBox({ label: "Assets", entries: assets, chosen: selected, columns, onChoose: selectAsset })}
    >
      {/* Restoring the scroll position requires the number of columns. */}
      {columns > 0 && (
        <AssetRows key={`${name} ${view}`} {...props} columns={columns} selectedIndex={selected} />
      )}
    </div>
  );
}

interface AssetRowsProps extends AssetBrowserProps {
  columns: number;
  selectedIndex: number;
}

function AssetRows({ name, assets, view, selectedId, scroller, columns, selectedIndex }: AssetRowsProps) {
  const rows = useVirtualRows(scroller, `${name} ${view}`, {
    count: Math.ceil(assets.length / columns),
    estimateSize: () => ROW_HEIGHT[view],
    overscan: 2,
    scrollPaddingEnd: PADDING,
  });
  useSelectionInSight(`${name} ${view}`, selectedId, () => {
    if (selectedIndex >= 0) showRow(rows, Math.floor(selectedIndex / columns));
  });

  return (
    <ul role="presentation" className="virtual-rows" style={{ height: rows.getTotalSize() }}>
      {rows.getVirtualItems().map(({ index, start }) => (
        <li
          key={index}
          className={`asset-row asset-row-${view}`}
          style={{
            transform: `translateY(${start}px)`,
            height: ROW_HEIGHT[view],
            gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
          }}
        >
          {assets.slice(index * columns, (index + 1) * columns).map((asset) => (
            <AssetTile key={asset.id} asset={asset} selected={asset.id === selectedId} />
          ))}
        </li>
      ))}
    </ul>
  );
}

export const selectAsset = (id: string) =>
  useEditorStore.getState().setInspectorSelection({ type: "asset", id });

function AssetTile({ asset, selected }: { asset: Asset; selected: boolean }) {
  return (
    <button
      {...listBoxEntry(asset.id, selected, selectAsset)}
      className="asset-tile card"
      title={`${asset.name}\n${asset.path}`}
    >
      <span className="asset-thumbnail">
        <AssetPicture asset={asset} compact />
      </span>
      <span className="asset-labels name-lines">
        <span className="asset-name">
          {asset.favorite && <span className="asset-star">★ </span>}
          {asset.name}
        </span>
        <small className="ellipsis ellipsis-path muted">
          <bdi>{asset.path}</bdi>
        </small>
      </span>
    </button>
  );
}
