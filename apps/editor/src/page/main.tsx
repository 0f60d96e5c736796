// Imported first, so that the styles of each view override the general ones.
import "@fontsource-variable/inter";
import "./styles/fonts.css";
import "./styles/tokens.css";
import "./styles/elements.css";
import "./styles/controls.css";
import "./styles/blocks.css";

import { smoothShrunkPictures } from "@halvane/runtime/ui/smooth-shrunk-pictures";
import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { createRoot } from "react-dom/client";
import { App } from "./app/app";
import { connectToHost } from "./app/connect-to-host";
import { EditorErrorBoundary } from "./app/error-boundary";
import { loadWorkspace } from "./app/opening/first-view";
import { preloadLatestProject } from "./app/opening/project-requests";
import { handleBeforeUnload } from "./app/saving/before-unload";
import { watchOthersChanges } from "./app/saving/others-changes";
import { blurListsAfterChoice } from "./form/blur-lists-after-choice";
import { ignoreStrayKeyRepeat } from "./form/held-keys";
import { leaveKeysToInputMethod } from "./form/leave-keys-to-input-method";
import { endLostPresses } from "./form/lost-releases";
import { ignoreStrayClicks } from "./form/stray-clicks";
import { followTouch } from "./form/touch";
import { keepUndoInFields } from "./form/undo-in-fields";
import { reloadChangedPictures } from "./images/reload-changed-pictures";
import { followComposedWords } from "./store/composed-word";
import { followHeldInput } from "./store/held-input";
import { markHistory } from "./store/mark-history";

const root = document.getElementById("root");
if (!root) throw new Error("Editor root element is missing.");

connectToHost();
window.addEventListener("beforeunload", handleBeforeUnload);
endLostPresses();
followTouch();
ignoreStrayClicks();
ignoreStrayKeyRepeat();
keepUndoInFields(markHistory);
leaveKeysToInputMethod();
followComposedWords();
followHeldInput();
blurListsAfterChoice();
reloadChangedPictures();
smoothShrunkPictures(document.body);
watchOthersChanges();
document.title = ENGINE_NAME;
createRoot(root).render(
  <EditorErrorBoundary>
    <App />
  </EditorErrorBoundary>,
);
requestIdleCallback(() => {
  loadWorkspace();
  void preloadLatestProject();
});
