import { listGenrePacks } from "@halvane/shared/content/packs/registry";

export interface PackPreview {
  id: string;
  name: string;
  blurb: string;
  characters: number;
  /** Frame, panel, accent and ink colour. */
  swatches: string[];
}

const PLAIN_PALETTE = { ink: "#0e1119", panel: "#1b2029", frame: "#3d4454", accent: "#7f8da3" };

export function packPreviews(): PackPreview[] {
  return listGenrePacks().map(({ id, name, blurb, characters, themeSpec }) => {
    const { frame, panel, accent, ink } = themeSpec?.palette ?? PLAIN_PALETTE;
    return { id, name, blurb, characters: characters.length, swatches: [frame, panel, accent, ink] };
  });
}
