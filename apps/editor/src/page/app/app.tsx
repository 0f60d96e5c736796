import { useEffect, useState } from "react";
import { useEditorStore } from "../store/editor-store";
import { ACTIONS } from "./actions";
import { runShortcut } from "./keyboard";
import { MainEditor } from "./main-editor";
import { clearRequestError } from "./opening/project-requests";
import { WelcomeScreen } from "./welcome/welcome-screen";
import { ProjectWizard } from "./wizard/project-wizard";

/** Shows the welcome screen or the main editor, and the project wizard above either. */
export function App() {
  const hasProject = useEditorStore((state) => state.openedProject !== null);
  const [wizardOpen, setWizardOpen] = useState(false);

  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) =>
      runShortcut(event, hasProject ? undefined : [ACTIONS.openProject]);
    window.addEventListener("keydown", onKeyDown);
    return () => window.removeEventListener("keydown", onKeyDown);
  }, [hasProject]);

  function openWizard() {
    // Previous errors have nothing to do with the new project.
    clearRequestError();
    setWizardOpen(true);
  }

  return (
    <>
      {hasProject ? <MainEditor /> : <WelcomeScreen onCreate={openWizard} />}
      {wizardOpen && <ProjectWizard onClose={() => setWizardOpen(false)} />}
    </>
  );
}
