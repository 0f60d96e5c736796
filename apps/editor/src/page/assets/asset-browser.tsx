import type { Asset } from "@halvane/shared/model/assets";
import { useVirtualizer } from "@tanstack/react-virtual";
import { useEffect, useRef } from "react";
import { listBox, listBoxEntry } from "../form/list-box";
import { useColumns } from "../frame/use-columns";
import { useEditorStore } from "../store/editor-store";
import { AssetPicture } from "./asset-picture";

export type AssetView = "grid" | "list";

interface AssetBrowserProps {
  assets: readonly Asset[];
  view: AssetView;
  selectedId: string | undefined;
}

const TILE_WIDTH = 138;
/** Below and above the rows. */
const PADDING = 12;
const ROW_HEIGHT = { grid: 126, list: 66 };

/** The assets in sight; the pictures of the others are not even read. */
export function AssetBrowser({ assets, view, selectedId }: AssetBrowserProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const fitting = useColumns(scroller, TILE_WIDTH);
  const columns = view === "grid" ? fitting : 1;
  const rows = useVirtualizer({
    count: Math.ceil(assets.length / columns),
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW_HEIGHT[view],
    overscan: 2,
    scrollPaddingEnd: PADDING,
  });
  const selected = assets.findIndex(({ id }) => id === selectedId);
  const selectedRow = Math.floor(selected / columns);
  useEffect(() => {
    // One that was just imported is the last of its kind.
    if (selectedRow >= 0) rows.scrollToIndex(selectedRow);
  }, [selectedRow, rows]);

  return (
    <div
      ref={scroller}
      className="asset-scroller"
      data-work
      {...listBox({ label: "Assets", entries: assets, chosen: selected, columns, onChoose: select })}
    >
      <ul key={view} role="presentation" className="virtual-rows" style={{ height: rows.getTotalSize() }}>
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
    </div>
  );
}

const select = (id: string) => useEditorStore.getState().setInspectorSelection({ type: "asset", id });

function AssetTile({ asset, selected }: { asset: Asset; selected: boolean }) {
  return (
    <button
      {...listBoxEntry(asset.id, selected, select)}
      className="asset-tile card"
      title={`${asset.name}\n${asset.path}`}
    >
      <span className="asset-thumbnail">
        <AssetPicture asset={asset} compact />
      </span>
      <span className="asset-labels name-lines">
        <span className="ellipsis">
          {asset.favorite && <span className="asset-star">★ </span>}
          {asset.name}
        </span>
        <small className="ellipsis muted">{asset.path}</small>
      </span>
    </button>
  );
}
