import type { Asset, AssetCategory, AssetRole } from "@halvane/shared/model/assets";
import { textSearch } from "../form/text-search";
import { roleLabel } from "./role-labels";

interface AssetFilter {
  category: AssetCategory;
  search: string;
  /** Undefined lists all roles. */
  role?: AssetRole;
}

/** The assets of a category that match the filter, favorites first. */
export function listedAssets(assets: readonly Asset[], { category, search, role }: AssetFilter): Asset[] {
  const isFound = textSearch(search);
  return assets
    .filter(
      (asset) =>
        asset.category === category && (!role || asset.metadata.role === role) && isFound(asset.name),
    )
    .sort((a, b) => Number(b.favorite) - Number(a.favorite));
}

/** The roles of the assets in a category, sorted by label. */
export function rolesIn(assets: readonly Asset[], category: AssetCategory): AssetRole[] {
  const roles = assets.flatMap((asset) => (asset.category === category && asset.metadata.role) || []);
  return [...new Set(roles)].sort((a, b) => roleLabel(a).localeCompare(roleLabel(b)));
}
