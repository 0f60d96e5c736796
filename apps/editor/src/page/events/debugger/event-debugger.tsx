import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type KeyboardEvent, useMemo, useRef } from "react";
import { Button } from "../../form/button";
import { Select } from "../../form/controls";
import { LineDrawing } from "../../form/icon";
import { useSelectionInSight } from "../../view-state/list-memory";
import { useVirtualRows } from "../../view-state/virtual-rows";
import { useCommandRecords } from "../commands/command-records";
import type { CommandRow } from "../commands/command-rows";
import { debugEntries, debugSteps, touchedBy } from "./debug-entries";
import "./event-debugger.css";

/** The "back to start" icon: a bar and a triangle. */
const TO_START = "M5 5v14M19 5v14L9 12Z";

interface EventDebuggerProps {
  bundle: ProjectBundle | undefined;
  eventKey: string;
  onEventKeyChange: (key: string) => void;
  step: number;
  onStepChange: (step: number) => void;
}

/** Steps through a command list and shows the switches and variables set so far. Nothing is executed. */
export function EventDebugger({ bundle, ...place }: EventDebuggerProps) {
  if (!bundle) return <p className="dock-empty">Open a project first.</p>;
  return <ProjectDebugger bundle={bundle} {...place} />;
}

function ProjectDebugger(props: EventDebuggerProps & { bundle: ProjectBundle }) {
  const { bundle, eventKey, onEventKeyChange, step, onStepChange } = props;
  const { maps, commonEvents } = bundle;
  const { nameOf } = useCommandRecords(bundle);
  const entries = useMemo(() => debugEntries({ maps, commonEvents }), [maps, commonEvents]);
  const chosen = entries.find(({ key }) => key === eventKey) ?? entries[0];
  const commands = chosen?.commands;
  const steps = useMemo(() => debugSteps(commands ?? [], nameOf), [commands, nameOf]);
  if (!chosen) return <p className="dock-empty">This project has no events yet.</p>;

  const last = Math.max(0, steps.length - 1);
  const current = Math.max(0, Math.min(step, last));
  const touched = touchedBy(steps.slice(0, current + 1));
  return (
    <div className="event-debugger">
      <div className="debug-controls row">
        <Select
          name="debug-event"
          aria-label="Event to step through"
          value={chosen.key}
          onChange={({ target }) => onEventKeyChange(target.value)}
        >
          {entries.map(({ key, label }) => (
            <option key={key} value={key}>
              {label}
            </option>
          ))}
        </Select>
        <Button small data-action="debug-reset" onClick={() => onStepChange(0)}>
          <LineDrawing path={TO_START} size={12} /> Start
        </Button>
        <Button
          small
          data-action="debug-back"
          disabled={current === 0}
          onClick={() => onStepChange(current - 1)}
        >
          ◀ Back
        </Button>
        <Button
          small
          data-action="debug-step"
          disabled={current === last}
          onClick={() => onStepChange(current + 1)}
        >
          Step ▶
        </Button>
        <span className="muted" role="status">
          {steps.length === 0 ? "No commands" : `${current + 1} / ${steps.length}`}
        </span>
      </div>
      <StepList
        key={chosen.key}
        name={`debugger ${chosen.key}`}
        steps={steps}
        current={current}
        onGo={(next) => onStepChange(Math.max(0, Math.min(next, last)))}
      />
      <section className="debug-watch" aria-label="Touched so far">
        <h3>Touched so far</h3>
        <TouchedNames caption="Switches" ids={touched.switches} nameOf={(id) => nameOf("switches", id)} />
        <TouchedNames caption="Variables" ids={touched.variables} nameOf={(id) => nameOf("variables", id)} />
      </section>
    </div>
  );
}

const STEP_HEIGHT_PIXELS = 24;

const STEP_KEYS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1, Home: -Infinity, End: Infinity };

interface StepListProps {
  name: string;
  steps: readonly CommandRow[];
  current: number;
  onGo: (step: number) => void;
}

function StepList({ name, steps, current, onGo }: StepListProps) {
  const list = useRef<HTMLOListElement>(null);
  const view = useVirtualRows(list, name, {
    count: steps.length,
    estimateSize: () => STEP_HEIGHT_PIXELS,
    overscan: 10,
  });
  useSelectionInSight(name, current, () => view.scrollToIndex(current));

  function goByKey(event: KeyboardEvent) {
    const by = STEP_KEYS[event.key];
    if (by === undefined) return;
    event.preventDefault();
    onGo(current + by);
  }

  return (
    <ol
      ref={list}
      className="debug-steps"
      aria-label="Steps"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys step through it
      tabIndex={0}
      onKeyDown={goByKey}
    >
      <li aria-hidden="true" style={{ height: view.getTotalSize() }} />
      {view.getVirtualItems().map(({ index, start }) => {
        const { command, depth, label, path, category } = steps[index]!;
        const state = index === current ? "current" : index < current ? "done" : "ahead";
        return (
          <li
            key={`${path.join(".")} ${index}`}
            className={`debug-step row command-row--${category} ${state}`}
            aria-current={index === current ? "step" : undefined}
            style={{ transform: `translateY(${start}px)`, paddingLeft: `${12 + depth * 20}px` }}
          >
            <span className="command-tag ellipsis">{command.type}</span>
            <strong className="ellipsis">{label}</strong>
          </li>
        );
      })}
    </ol>
  );
}

interface TouchedNamesProps {
  caption: string;
  ids: readonly string[];
  nameOf: (id: string) => string;
}

function TouchedNames({ caption, ids, nameOf }: TouchedNamesProps) {
  return (
    <>
      <h4 className="eyebrow">{caption}</h4>
      {ids.length === 0 && <p className="muted">none</p>}
      {ids.map((id) => (
        <p key={id}>{nameOf(id)}</p>
      ))}
    </>
  );
}
