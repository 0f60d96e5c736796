import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { takeOutAsset } from "../../assets/take-out-asset";
import { useEditorStore } from "../../store/editor-store";

/** Where pictures are named that no screen lets the author choose. */
const UNSEEN_PLACES: readonly RegExp[] = [
  /^asset-reference:(GUI Theme: |Map stamps \/ )/,
  /^animation-overlay-asset:/,
];

/**
 * Takes a missing picture out of all places where nothing else could, if the finding is about one of them. Projects have
 * such findings when an earlier version removed the picture.
 */
export function clearMissingPicture({ id, message }: ValidationIssue): (() => void) | undefined {
  const isUnseen = message.startsWith("Event sprite asset ") || UNSEEN_PLACES.some((place) => place.test(id));
  if (!isUnseen) return;
  // No identifier holds a colon.
  const assetId = id.slice(id.lastIndexOf(":") + 1);
  return () => {
    const { mutateBundle, addOutput, openedProject } = useEditorStore.getState();
    const clips = openedProject!.bundle.animations.filter((clip) => clip.assetId === assetId).length;
    mutateBundle("Clear missing picture", (bundle) => takeOutAsset(bundle, assetId));
    if (clips === 0) return;
    const gone =
      clips === 1 ? "Also removed the animation clip" : `Also removed the ${clips} animation clips`;
    addOutput("info", `${gone} cut from the missing picture. Undo restores everything.`);
  };
}
