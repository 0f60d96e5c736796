import { Component, type FocusEvent, type KeyboardEvent, type ReactNode, type RefObject } from "react";
import { isEnterInField } from "../../form/leave-on-enter";
import { isDialogOpen } from "../../form/top-dialog";
import { beginNaming } from "../../form/undo-in-fields";
import { createViewState } from "../../view-state/create-view-state";

interface FormScrollerProps {
  scroller: RefObject<HTMLDivElement | null>;
  /** The kind of record. Records of the same kind have the same form. */
  kind: string;
  recordId: string;
  /** Called when the author presses Enter in a field. */
  onLeave: () => void;
  children: ReactNode;
}

type SeenField = [key: string, top: number];

const LABELS = ".field-label, .checkbox > span";

/**
 * The labels of the form's fields by key. The key starts with the name of the field's section or list entry, because
 * labels repeat: actors have two fields "Attack", and each rule of an enemy can have a "Threshold".
 */
const labelsIn = (form: HTMLElement): ReadonlyMap<string, Element> =>
  new Map(
    [...form.querySelectorAll(LABELS)].map((label) => [
      `${label.closest("[aria-label]")?.ariaLabel} ${label.textContent}`,
      label,
    ]),
  );

const topOf = (label: Element) => label.getBoundingClientRect().top;

/** The key of the field that was used last, by kind of record. */
const useUsedFields = createViewState<Record<string, string | undefined>>({});

/** Focuses the field that was used last in a form of this kind, at first the name, and selects its text. */
export function focusUsedField(form: HTMLElement | null, kind: string): void {
  const used = useUsedFields.getState()[kind];
  const label = form && (used ? labelsIn(form).get(used) : form.querySelector(LABELS));
  const field = label?.closest("label")?.control;
  if (!field) return;
  field.focus();
  if (field instanceof HTMLInputElement) field.select();
}

/**
 * Selects the name of a new record. This doesn't count as using the field, so that authors who set the same number in
 * every copy return to it with Enter.
 */
export function nameNewRecord(nameField: HTMLInputElement | null, kind: string): void {
  const used = useUsedFields.getState()[kind];
  beginNaming(nameField);
  if (used) useUsedFields.setState({ [kind]: used });
}

/**
 * Keeps a field at the same height on the screen when the form shows another record, so that an author can set one
 * value in many records. This field is the one used last, or else the first visible one. This is a class because only
 * `getSnapshotBeforeUpdate` can still measure the previous record's form.
 */
export class FormScroller extends Component<FormScrollerProps> {
  override getSnapshotBeforeUpdate({ recordId, kind }: FormScrollerProps): SeenField | null {
    const form = this.props.scroller.current;
    if (recordId === this.props.recordId || !form) return null;
    const { top, bottom } = form.getBoundingClientRect();
    const inSight = [...labelsIn(form)]
      .map(([key, label]): SeenField => [key, topOf(label)])
      .filter(([, place]) => place >= top && place < bottom);
    const used = useUsedFields.getState()[kind];
    return inSight.find(([key]) => key === used) ?? inSight[0] ?? null;
  }

  override componentDidUpdate(_props: FormScrollerProps, _state: object, seen: SeenField | null): void {
    const form = this.props.scroller.current;
    const label = seen && form && labelsIn(form).get(seen[0]);
    if (label) form.scrollTop += topOf(label) - seen[1];
  }

  override render() {
    const use = ({ target, currentTarget }: FocusEvent<HTMLElement>) => {
      const label = target.closest(".field, .checkbox")?.querySelector(LABELS);
      const used = [...labelsIn(currentTarget)].find(([, other]) => other === label);
      useUsedFields.setState({ [this.props.kind]: used?.[0] });
    };
    // If the focus stayed, the number for the next record would be typed after this one.
    const leave = (event: KeyboardEvent) => {
      const isChoice = event.key === "Enter" && (event.target as Element).matches("select, [type=checkbox]");
      if (!(isChoice || isEnterInField(event)) || isDialogOpen()) return;
      // Enter would open a drop-down list, and the arrow key for the next record would change the choice.
      if (isChoice) event.preventDefault();
      this.props.onLeave();
    };
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: the fields in it have the focus
      <div ref={this.props.scroller} className="record-form stack" onFocus={use} onKeyDown={leave}>
        {this.props.children}
      </div>
    );
  }
}
