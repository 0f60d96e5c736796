import { LONGEST_NAME } from "@halvane/shared/model/record-names";
import { ChoiceField } from "../../form/choice-field";
import { ProposedNameInput } from "../../form/controls";
import { Field } from "../../form/field";
import { FolderField } from "../../form/folder-field";
import { TextField } from "../../form/text-field";
import { LANGUAGES } from "../../project/settings/setting-choices";
import { gameplayOf, isFinishedGame, TEMPLATES } from "./choices";
import { PackBrowser } from "./pack-browser";
import type { StepProps } from "./project-wizard";

interface ProjectStepProps extends StepProps {
  parentDirectory: string;
  onBrowse: (folder: string) => void;
}

export function ProjectStep({ options, change, parentDirectory, onBrowse }: ProjectStepProps) {
  return (
    <>
      <Field label="Project name" help="Used for the project folder.">
        <ProposedNameInput
          maxLength={LONGEST_NAME}
          value={options.projectName}
          onChange={({ target: { value: projectName } }) => {
            // The title follows the project name until the author changes it.
            const isSameName = options.gameTitle === options.projectName;
            change(isSameName ? { projectName, gameTitle: projectName } : { projectName });
          }}
        />
      </Field>
      <TextField
        label="Game title"
        maxLength={LONGEST_NAME}
        value={options.gameTitle}
        onChange={(gameTitle) => change({ gameTitle })}
      />
      <TextField
        label="Developer name"
        maxLength={LONGEST_NAME}
        value={options.developer}
        onChange={(developer) => change({ developer })}
      />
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
        onChoose={(template) => change({ template, ...gameplayOf(template) })}
      />
      <FolderField
        label="Project folder"
        value={parentDirectory}
        placeholder="Choose folder…"
        help="A new subfolder will be created here."
        choose={() => window.halvane.chooseFolder("Choose the parent folder for your project")}
        onChoose={onBrowse}
      />
      <div className="field form-wide">
        <span className="field-label">Genre pack</span>
        {isFinishedGame(options) ? (
          <p className="muted">
            The sample is a finished game and starts without a pack. You can import one later from Project ▸
            Import Genre Pack.
          </p>
        ) : (
          <PackBrowser chosenId={options.genrePackId} onChoose={(genrePackId) => change({ genrePackId })} />
        )}
      </div>
    </>
  );
}
