import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { removeAssetFromProject } from "../../assets/remove-asset-from-project";
import { useEditorStore } from "../../store/editor-store";

/** Locations that refer to pictures without a control to choose them. */
const UNSEEN_PLACES: readonly RegExp[] = [
  /^asset-reference:(GUI Theme: |Map stamps \/ )/,
  /^animation-overlay-asset:/,
];

/**
 * Returns a function that removes a missing picture from all locations without a control for it; undefined if the
 * issue is at another location. Projects have such issues if an earlier version of the editor removed the picture.
 */
export function clearMissingPicture({ id, message }: ValidationIssue): (() => void) | undefined {
  const isUnseen = message.startsWith("Event sprite asset ") || UNSEEN_PLACES.some((place) => place.test(id));
  if (!isUnseen) return;
  // The asset's id follows the last colon, because ids don't contain colons.
  const assetId = id.slice(id.lastIndexOf(":") + 1);
  return () => {
    const { mutateBundle, addOutput, openedProject } = useEditorStore.getState();
    const clips = openedProject!.bundle.animations.filter((clip) => clip.assetId === assetId).length;
    mutateBundle("Clear missing picture", (bundle) => removeAssetFromProject(bundle, assetId));
    if (clips === 0) return;
    const gone =
      clips === 1 ? "Also removed the animation clip" : `Also removed the ${clips} animation clips`;
    addOutput("info", `${gone} cut from the missing picture. Undo restores everything.`);
  };
}
