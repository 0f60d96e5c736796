import type { GenrePackContribution } from "@halvane/shared/content/packs/expand-pack";
import { countPackRecords, packConflicts } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { useEffect, useMemo, useRef, useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import { Button } from "../../form/button";
import { Checkbox } from "../../form/controls";
import { FailureNotice } from "../../form/failure-notice";
import { Modal } from "../../form/modal";
import { useEditorStore } from "../../store/editor-store";
import { createViewState } from "../../view-state/create-view-state";
import { useExpandedPacks } from "../packs/expanded-packs";
import { importPack } from "../packs/import-pack";
import { PackOptions } from "../packs/pack-options";

const useChoices = createViewState({ chosenId: PACKS[0]?.id, applyTheme: false });

export function ImportPackDialog({ onClose }: { onClose: () => void }) {
  const { chosenId, applyTheme } = useChoices();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState("");
  const expanded = useExpandedPacks();
  const installed = useInstalledPacks(expanded);
  const chosen = PACKS.find(({ id }) => id === chosenId);
  const isInstalled = chosen !== undefined && installed.has(chosen.id);
  const isReady = chosen !== undefined && expanded[chosen.id] !== undefined;

  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  async function confirm() {
    if (!chosen) return;
    setBusy(true);
    setError("");
    try {
      await importPack(chosen, applyTheme);
      // Closes the dialog only if the author hasn't closed it during the import. Otherwise, another dialog may be
      // open now.
      if (isOpen.current) onClose();
    } catch (failure) {
      const message = failureMessage(failure, "Could not import the pack.");
      setError(message);
      useEditorStore.getState().addOutput("error", message);
    } finally {
      setBusy(false);
    }
  }

  return (
    <Modal
      wide
      id="import-pack"
      title="Import Genre Pack"
      onClose={onClose}
      footer={
        <>
          <Button onClick={onClose}>Cancel</Button>
          <Button look="primary" disabled={busy || isInstalled || !isReady} onClick={confirm}>
            {busy ? "Importing…" : "Import Pack"}
          </Button>
        </>
      }
    >
      <p>
        A pack's art, cast, rooms, maps and database records install as ordinary project data you can edit
        like anything you made yourself. Every id it contributes carries the pack's name, so two packs can sit
        in one project without colliding with each other or with your own work.
      </p>
      <PackOptions
        chosenId={chosenId}
        onChoose={(chosenId) => useChoices.setState({ chosenId })}
        contentsOf={({ id }) => (installed.has(id) ? "Already in this project." : contents(expanded[id]))}
      />
      <Checkbox
        label="Use this pack's interface theme"
        checked={applyTheme}
        onChange={(applyTheme) => useChoices.setState({ applyTheme })}
      />
      <p className="muted">
        Off by default: importing content should not restyle a project you are already building. Where your
        game starts is left alone either way — change that in Project Settings.
      </p>
      {isInstalled && (
        <div className="notice">
          This pack is already installed. Installing it twice would give you two of everything, so it is
          refused rather than merged.
        </div>
      )}
      <FailureNotice>{error}</FailureNotice>
    </Modal>
  );
}

/** The packs that have at least one record in the open project. */
function useInstalledPacks(expanded: ReturnType<typeof useExpandedPacks>): ReadonlySet<string> {
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  return useMemo(() => {
    const installed = PACKS.filter(({ id }) => {
      const contribution = expanded[id];
      return bundle && contribution && packConflicts(bundle, contribution).length > 0;
    });
    return new Set(installed.map(({ id }) => id));
  }, [bundle, expanded]);
}

function contents(expanded: GenrePackContribution | undefined): string {
  if (!expanded) return "…";
  const { assets, maps, mapStamps, databaseEntries, audio } = countPackRecords(expanded);
  return `${assets} assets · ${maps} maps · ${mapStamps} rooms · ${databaseEntries} database entries · ${audio} tracks`;
}
