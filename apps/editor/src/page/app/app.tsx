import { useEffect, useState } from "react";
import { useEditorStore } from "../store/editor-store";
import { MainEditor } from "./main-editor";
import { openOtherProject, useProjectRequests } from "./opening/project-requests";
import { WelcomeScreen } from "./welcome/welcome-screen";
import { ProjectWizard } from "./wizard/project-wizard";

/** The welcome screen or the main editor, with the project wizard above either. */
export function App() {
  const hasProject = useEditorStore((state) => state.openedProject !== null);
  const [wizardOpen, setWizardOpen] = useState(false);

  useEffect(() => {
    window.addEventListener("keydown", openByShortcut);
    return () => window.removeEventListener("keydown", openByShortcut);
  }, []);

  function openWizard() {
    // What went wrong before has nothing to do with the new project.
    useProjectRequests.setState({ error: "" });
    setWizardOpen(true);
  }

  return (
    <>
      {hasProject ? <MainEditor /> : <WelcomeScreen onCreate={openWizard} />}
      {wizardOpen && <ProjectWizard onClose={() => setWizardOpen(false)} />}
    </>
  );
}

function openByShortcut(event: KeyboardEvent) {
  if (!event.ctrlKey || event.key.toLowerCase() !== "o") return;
  event.preventDefault();
  void openOtherProject();
}
