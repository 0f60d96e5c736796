import { useState } from "react";
import { failureMessage } from "../../../bridge/failure-message";
import { Button } from "../../form/button";
import { ChoiceField } from "../../form/choice-field";
import { TextInput } from "../../form/controls";
import { Field } from "../../form/field";
import { LANGUAGES, TEMPLATES } from "./choices";
import { PackBrowser } from "./pack-browser";
import type { PackPreview } from "./pack-previews";
import type { StepProps } from "./project-wizard";

interface ProjectStepProps extends StepProps {
  parentDirectory: string;
  onBrowse: (folder: string) => void;
  previews: PackPreview[];
}

const MAX_NAME_LENGTH = 120;

export function ProjectStep({ options, change, parentDirectory, onBrowse, previews }: ProjectStepProps) {
  const [failure, setFailure] = useState("");

  async function browse() {
    try {
      const folder = await window.halvane.chooseFolder("Choose the parent folder for your project");
      setFailure("");
      if (folder) onBrowse(folder);
    } catch (reason) {
      setFailure(failureMessage(reason));
    }
  }

  return (
    <>
      <Field label="Project name" help="Used for the project folder.">
        <TextInput
          autoFocus
          maxLength={MAX_NAME_LENGTH}
          value={options.projectName}
          onChange={({ target: { value: projectName } }) => {
            // The title follows until the author gives the game another one.
            const isSameName = options.gameTitle === options.projectName;
            change(isSameName ? { projectName, gameTitle: projectName } : { projectName });
          }}
        />
      </Field>
      <Field label="Game title">
        <TextInput
          maxLength={MAX_NAME_LENGTH}
          value={options.gameTitle}
          onChange={({ target }) => change({ gameTitle: target.value })}
        />
      </Field>
      <Field label="Developer name">
        <TextInput
          maxLength={MAX_NAME_LENGTH}
          value={options.developer}
          onChange={({ target }) => change({ developer: target.value })}
        />
      </Field>
      <ChoiceField
        label="Default language"
        value={options.defaultLanguage}
        choices={LANGUAGES}
        onChoose={(defaultLanguage) => change({ defaultLanguage })}
      />
      <ChoiceField
        label="Project template"
        value={options.template}
        choices={TEMPLATES}
        onChoose={(template) => change({ template })}
      />
      <div className="field">
        <span className="field-label" id="project-folder-label">
          Project folder
        </span>
        <div className="row">
          <input
            type="text"
            readOnly
            aria-labelledby="project-folder-label"
            aria-describedby="project-folder-help"
            placeholder="Choose folder…"
            value={parentDirectory}
            title={parentDirectory}
          />
          <Button onClick={browse}>Browse</Button>
        </div>
        <small className="field-help" id="project-folder-help">
          A new subfolder will be created here.
        </small>
        {failure && <small className="field-error">{failure}</small>}
      </div>
      <div className="field form-wide">
        <span className="field-label">Genre pack</span>
        <PackBrowser
          previews={previews}
          chosenId={options.genrePackId}
          onChoose={(genrePackId) => change({ genrePackId })}
        />
      </div>
    </>
  );
}
