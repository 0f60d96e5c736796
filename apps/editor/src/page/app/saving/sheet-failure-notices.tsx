/*
 * Shows a notice for each painting that failed to save, except the one open in the studio. The
 * paint session gives the failures by path, and the project's assets supply the name and the id
 * for the notice and its button.
 */
import { useStore } from "zustand";
import { useShallow } from "zustand/react/shallow";
import { chooseSheet } from "../../animation/choose-clip";
import { failedSheets, paintingChanges } from "../../animation/paint/paint-session";
import { useStudio } from "../../animation/studio-state";
import { Button } from "../../form/button";
import { useEditorStore } from "../../store/editor-store";

/** Reports painted sheets that couldn't be saved. The studio itself reports the sheet that it shows. */
export function SheetFailureNotices() {
  const project = useEditorStore((state) => state.openedProject);
  const sheetOnShow = useStudio((state) => state.sheetOnShow);
  // The selector ignores the store's state and reads the failures anew when paintingChanges
  // updates; equal results cause no further rendering.
  const failures = useStore(
    paintingChanges,
    useShallow(() => failedSheets(project?.rootPath ?? "")),
  );
  // A path without an asset in the project gives no notice.
  return [...failures].map(([path, failure]) => {
    const sheet = project?.bundle.assets.find((asset) => asset.path === path);
    if (!sheet || path === sheetOnShow) return null;
    return (
      <div key={path} className="save-failure row" role="alert">
        <div>
          <strong>Your painting on "{sheet.name}" is not saved.</strong>{" "}
          <span className="selectable">{failure}</span>
        </div>
        <Button small onClick={() => chooseSheet(sheet.id, undefined)}>
          Show it
        </Button>
      </div>
    );
  });
}
