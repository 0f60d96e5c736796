import type { Asset } from "@halvane/shared/model/assets";
import { useVirtualizer } from "@tanstack/react-virtual";
import { type KeyboardEvent, useEffect, useRef } from "react";
import { stepInList } from "../form/step-in-list";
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
const ROW_HEIGHT = { grid: 126, list: 66 };

/** The assets in sight; the pictures of the others are not even read. */
export function AssetBrowser({ assets, view, selectedId }: AssetBrowserProps) {
  const scroller = useRef<HTMLElement>(null);
  const fitting = useColumns(scroller, TILE_WIDTH);
  const columns = view === "grid" ? fitting : 1;
  const rows = useVirtualizer({
    count: Math.ceil(assets.length / columns),
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW_HEIGHT[view],
    overscan: 2,
  });
  const selected = assets.findIndex(({ id }) => id === selectedId);
  const selectedRow = Math.floor(selected / columns);
  useEffect(() => {
    // One that was just imported is the last of its kind.
    if (selectedRow >= 0) rows.scrollToIndex(selectedRow);
  }, [selectedRow, rows]);

  function step(event: KeyboardEvent) {
    const next = stepInList(event.key, selected, assets.length, columns);
    if (next === undefined) return;
    event.preventDefault();
    select(assets[next]!.id);
  }

  return (
    <section
      ref={scroller}
      className="asset-scroller"
      aria-label="Assets"
      data-work
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys choose its assets
      tabIndex={0}
      onKeyDown={step}
    >
      <ul key={view} className="virtual-rows" style={{ height: rows.getTotalSize() }}>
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
    </section>
  );
}

const select = (id: string) => useEditorStore.getState().setInspectorSelection({ type: "asset", id });

function AssetTile({ asset, selected }: { asset: Asset; selected: boolean }) {
  return (
    <button
      type="button"
      className="asset-tile"
      tabIndex={-1}
      aria-pressed={selected}
      title={`${asset.name}\n${asset.path}`}
      onClick={({ currentTarget }) => {
        select(asset.id);
        currentTarget.closest<HTMLElement>(".asset-scroller")?.focus({ preventScroll: true });
      }}
    >
      <span className="asset-thumbnail">
        <AssetPicture asset={asset} compact />
      </span>
      <span className="asset-labels">
        <span className="ellipsis">
          {asset.favorite && <span className="asset-star">★ </span>}
          {asset.name}
        </span>
        <small className="ellipsis muted">{asset.path}</small>
      </span>
    </button>
  );
}
