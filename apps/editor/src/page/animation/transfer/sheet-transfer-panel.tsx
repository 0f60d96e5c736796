import { spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { describeSheetImport } from "@halvane/shared/animation/sheet-replacement";
import type { Asset } from "@halvane/shared/model/assets";
import { useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import { Button } from "../../form/button";
import { FailureNotice } from "../../form/failure-notice";
import { useEditorStore } from "../../store/editor-store";
import { sharedPixelsNote } from "../paint/shared-pixels-note";
import { exportSheet, type Replacement, replaceSheet, reviewReplacement } from "./exchange-sheet";
import "./sheet-transfer.css";

interface SheetTransferPanelProps {
  sheet: Asset;
  image: HTMLImageElement;
}

type Work = "exporting" | "reading" | "replacing";

/** Exports the sheet for editing in another program, and replaces it with the edited file. */
export function SheetTransferPanel({ sheet, image }: SheetTransferPanelProps) {
  const [work, setWork] = useState<Work>();
  const [error, setError] = useState("");
  const [exportedTo, setExportedTo] = useState("");
  const [candidate, setCandidate] = useState<Replacement>();
  const { frameWidth, frameHeight, columns, rows } = spriteSheetGrid(sheet);
  const isPng = sheet.path.toLowerCase().endsWith(".png");

  async function run(kind: Work, failureText: string, task: () => Promise<void>) {
    setError("");
    setWork(kind);
    try {
      await task();
    } catch (failure) {
      setError(failureMessage(failure, failureText));
    }
    setWork(undefined);
  }

  const startExport = () =>
    run("exporting", "The sheet could not be exported.", async () => {
      setExportedTo("");
      const { rootPath } = useEditorStore.getState().openedProject!;
      const folder = await window.halvane.chooseFolder("Choose an export folder");
      if (folder) setExportedTo(await exportSheet(sheet, image, folder, rootPath));
    });

  const chooseReplacement = () =>
    run("reading", "That file could not be read.", async () => {
      setExportedTo("");
      setCandidate(undefined);
      const file = await window.halvane.chooseSpriteSheet();
      if (file) setCandidate(await reviewReplacement(sheet, image, file));
    });

  const applyReplacement = (replacement: Replacement) =>
    run("replacing", "The sheet could not be replaced.", async () => {
      await replaceSheet(sheet, replacement);
      setCandidate(undefined);
    });

  return (
    <section className="sheet-transfer stack" aria-label="Export or replace the sheet">
      <div className="row">
        <Button
          small
          disabled={!isPng || work !== undefined}
          title={
            isPng
              ? "Copy this sheet and a description of its grid to a folder"
              : "Only PNG sheets can be exported"
          }
          onClick={startExport}
        >
          {work === "exporting" ? "Exporting…" : "Export sheet…"}
        </Button>
        <Button
          small
          disabled={!isPng || work !== undefined}
          title={
            isPng ? "Replace this sheet with an edited copy from disk" : "Only PNG sheets can be replaced"
          }
          onClick={chooseReplacement}
        >
          {work === "reading" ? "Reading…" : "Replace from file…"}
        </Button>
        <span className="muted">
          {frameWidth}×{frameHeight} cells, {columns}×{rows} grid
        </span>
      </div>
      <FailureNotice>{error}</FailureNotice>
      {exportedTo && (
        <div className="row">
          <span className="muted">Wrote {exportedTo} and its .sheet.json sidecar.</span>
          <Button small onClick={() => window.halvane.revealPath(exportedTo).catch(() => {})}>
            Show in folder
          </Button>
        </div>
      )}
      {candidate && (
        <Review
          sheet={sheet}
          replacement={candidate}
          work={work}
          onReplace={() => applyReplacement(candidate)}
          onCancel={() => setCandidate(undefined)}
        />
      )}
    </section>
  );
}

interface ReviewProps {
  sheet: Asset;
  replacement: Replacement;
  work: Work | undefined;
  onReplace: () => void;
  onCancel: () => void;
}

function Review({ sheet, replacement: { file, size, plan }, work, onReplace, onCancel }: ReviewProps) {
  const sharedNote = useEditorStore(
    ({ openedProject }) => openedProject && sharedPixelsNote(openedProject.bundle, sheet),
  );
  return (
    <div className="card">
      <div className="row">
        <strong>{file.fileName}</strong>
        <span className="muted">
          {size.width}×{size.height}px
        </span>
      </div>
      <p>{describeSheetImport(plan)}</p>
      {sharedNote && <p>{sharedNote}.</p>}
      {plan.issues.length > 0 && (
        <ul className="transfer-issues stack">
          {plan.issues.map(({ severity, message }) => (
            <li key={message} className={`level-${severity}`}>
              {message}
            </li>
          ))}
        </ul>
      )}
      <div className="row">
        <Button
          small
          look="primary"
          disabled={plan.status === "rejected" || work !== undefined}
          onClick={onReplace}
        >
          {work === "replacing" ? "Replacing…" : "Replace sheet"}
        </Button>
        <Button small disabled={work !== undefined} onClick={onCancel}>
          Cancel
        </Button>
        <span className="muted">Replacing the sheet cannot be undone.</span>
      </div>
    </div>
  );
}
