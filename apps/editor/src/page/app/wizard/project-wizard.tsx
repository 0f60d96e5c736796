import {
  DEFAULT_PROJECT_OPTIONS,
  type ProjectCreationOptions,
  ProjectCreationOptionsSchema,
} from "@halvane/shared/model/project-options";
import { describeValueFault } from "@halvane/shared/model/value-faults";
import { useEffect, useRef, useState } from "react";
import { Button } from "../../form/button";
import { FailureNotice } from "../../form/failure-notice";
import { Modal } from "../../form/modal";
import { useWorkbench } from "../../workbench/workbench-store";
import { clearRequestError, createProject, useProjectRequests } from "../opening/project-requests";
import { askedOptions, isFinishedGame } from "./choices";
import { describeFirstIssue } from "./describe-issue";
import { DisplayStep } from "./display-step";
import { GameplayStep } from "./gameplay-step";
import { ProjectStep } from "./project-step";
import "./project-wizard.css";

export interface StepProps {
  options: ProjectCreationOptions;
  change: (fields: Partial<ProjectCreationOptions>) => void;
}

const STEPS = [
  { marker: "Project", title: "Project information" },
  { marker: "Display", title: "Display" },
  { marker: "Gameplay", title: "Gameplay" },
];

const FORM_ID = "project-wizard-form";

/** Collects the options for a new project in three steps. The host then creates it. */
export function ProjectWizard({ onClose }: { onClose: () => void }) {
  const busy = useProjectRequests((state) => state.busy === "create");
  const externalError = useProjectRequests((state) => state.error);
  const [step, setStep] = useState(0);
  const [parentDirectory, setParentDirectory] = useState("");
  const [options, setOptions] = useState<ProjectCreationOptions>(DEFAULT_PROJECT_OPTIONS);
  const [validationError, setValidationError] = useState("");
  const form = useRef<HTMLFormElement>(null);
  const mainButton = useRef<HTMLButtonElement>(null);
  const finishedGame = isFinishedGame(options);
  const isLastStep = step === STEPS.length - 1;
  const message = validationError || externalError;
  const stepProps: StepProps = {
    options,
    change: (fields) => setOptions((current) => ({ ...current, ...fields })),
  };

  // Focuses the first field of the new step, because the previously focused field has disappeared.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs after each step.
  useEffect(() => {
    if (document.activeElement === document.body) {
      const firstField = form.current?.querySelector<HTMLElement>("input, select");
      (firstField ?? mainButton.current)?.focus();
    }
  }, [step]);

  function clearMessages() {
    setValidationError("");
    clearRequestError();
  }

  async function continueOrCreate() {
    clearMessages();
    if (step === 0 && !parentDirectory) {
      return setValidationError("Choose a project folder before continuing.");
    }
    const checked = ProjectCreationOptionsSchema.safeParse(askedOptions(options), {
      error: describeValueFault,
    });
    if (!checked.success) {
      const refused = describeFirstIssue(checked.error.issues);
      setStep(refused.step ?? step);
      return setValidationError(refused.message);
    }
    if (!isLastStep) return setStep(step + 1);
    if (!(await createProject(parentDirectory, checked.data))) return;
    onClose();
    // Focuses the new project, because the previously focused element no longer exists.
    useWorkbench.getState().requestFocus();
  }

  return (
    <Modal
      wide
      id="project-wizard"
      title="Create New Project"
      onClose={onClose}
      footer={
        <>
          <Button disabled={step === 0 || busy} onClick={() => setStep(step - 1)}>
            Back
          </Button>
          <span className="spacer" />
          <Button disabled={busy} onClick={onClose}>
            Cancel
          </Button>
          <Button
            data-once="until-pause"
            ref={mainButton}
            look="primary"
            type="submit"
            form={FORM_ID}
            disabled={busy}
          >
            {busy ? "Creating…" : isLastStep ? "Create Project" : "Continue"}
          </Button>
        </>
      }
    >
      <ol className="wizard-progress">
        {STEPS.map(({ marker }, index) => (
          <li
            key={marker}
            className={index < step ? "complete" : index === step ? "active" : ""}
            aria-current={index === step ? "step" : undefined}
          >
            <span>{index + 1}</span> {marker}
          </li>
        ))}
      </ol>
      <header>
        <span className="eyebrow">
          Step {step + 1} of {STEPS.length}
        </span>
        <h3 className="wizard-title">{STEPS[step]?.title}</h3>
      </header>
      <form
        ref={form}
        id={FORM_ID}
        className="form-grid"
        noValidate
        onSubmit={(event) => {
          event.preventDefault();
          if (!busy) void continueOrCreate();
        }}
      >
        {step === 0 && (
          <ProjectStep
            {...stepProps}
            parentDirectory={parentDirectory}
            onBrowse={(folder) => {
              setParentDirectory(folder);
              clearMessages();
            }}
          />
        )}
        {step > 0 && finishedGame && (
          <p className="form-wide">
            The sample game has its own display and gameplay settings. You can change them later in Project ▸
            Project Settings.
          </p>
        )}
        {step === 1 && !finishedGame && <DisplayStep {...stepProps} />}
        {step === 2 && !finishedGame && <GameplayStep {...stepProps} />}
      </form>
      <FailureNotice>{message}</FailureNotice>
    </Modal>
  );
}
