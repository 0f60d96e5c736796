/*
 * Turns an icon spec into a complete plan and describes the finished picture as an asset.
 * `planGenreIcon` settles the defaults, so `iconAssetFor` can rely on the plan and reads the spec
 * only for its id, name and extra tags.
 */
import type { Asset } from "../../../model/assets";
import { originalPicture } from "../../original-picture";
import { STARTER_ICON_SIZE } from "../../starter/pictures/starter-sizes";
import type { GenreIconSpec } from "../art-specs";
import { iconAssetId } from "../pack-paths";

/** An icon with all defaults filled in: a shape in a material's tint, with an optional emblem. */
export interface GenreIconPlan {
  spec: GenreIconSpec;
  shape: string;
  /**
   * The spec's own tint, or else that of its group: a weapon without one is "steel".
   */
  tint: string;
  /**
   * "none" if the spec names no emblem.
   */
  motif: string;
  group: GenreIconSpec["group"];
  size: number;
}

const GROUP_TINTS: Readonly<Record<GenreIconSpec["group"], string>> = {
  weapon: "steel",
  armor: "iron",
  item: "leather",
  skill: "arcane",
  status: "arcane",
};

export const planGenreIcon = (spec: GenreIconSpec): GenreIconPlan => ({
  spec,
  shape: spec.shape,
  tint: spec.tint ?? GROUP_TINTS[spec.group],
  motif: spec.motif ?? "none",
  group: spec.group,
  size: STARTER_ICON_SIZE,
});

export const iconAssetFor = ({ spec, group, shape, size }: GenreIconPlan, path: string): Asset =>
  originalPicture(
    {
      id: iconAssetId(spec.id),
      name: `${spec.name} Icon`,
      category: "icons",
      path,
      tags: ["genre-pack", "icon", group, shape, ...(spec.tags ?? [])],
    },
    { width: size, height: size, transparentExpected: true, uniformColorAllowed: false, role: "icon" },
  );
