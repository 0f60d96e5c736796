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

type SeenField = [label: string, top: number];

/** The position of each field on the screen, by label. If labels repeat, the first one counts. */
const fieldsIn = (form: HTMLElement) =>
  new Map(
    [...form.querySelectorAll(".field-label")]
      .map((label): SeenField => [label.textContent, label.getBoundingClientRect().top])
      .reverse(),
  );

/** The label of the field that was used last, by kind of record. */
const useUsedLabels = createViewState<Record<string, string | undefined>>({});

/** Focuses the field that was used last in a form of this kind, and selects its text. */
export function focusUsedField(form: HTMLElement | null, kind: string): void {
  const used = useUsedLabels.getState()[kind];
  const labels = [...(form?.querySelectorAll(".field-label") ?? [])];
  const field = labels.find(({ textContent }) => textContent === used)?.closest("label")?.control;
  field?.focus();
  if (field instanceof HTMLInputElement) field.select();
}

/**
 * Selects the name of a new record. This doesn't count as using the field, so that authors who set the same number in
 * every copy return to it with Enter.
 */
export function nameNewRecord(nameField: HTMLInputElement | null, kind: string): void {
  const used = useUsedLabels.getState()[kind];
  beginNaming(nameField);
  if (used) useUsedLabels.setState({ [kind]: used });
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
    const inSight = [...fieldsIn(form)].filter(([, place]) => place >= top && place < bottom).reverse();
    const used = useUsedLabels.getState()[kind];
    return inSight.find(([label]) => label === used) ?? inSight[0] ?? null;
  }

  override componentDidUpdate(_props: FormScrollerProps, _state: object, seen: SeenField | null): void {
    const form = this.props.scroller.current;
    const top = seen && form && fieldsIn(form).get(seen[0]);
    if (top) form.scrollTop += top - seen[1];
  }

  override render() {
    const use = ({ target }: FocusEvent) => {
      const label = target.closest(".field")?.querySelector(".field-label")?.textContent;
      useUsedLabels.setState({ [this.props.kind]: label });
    };
    // If the focus stayed, the number for the next record would be typed after this one.
    const leave = (event: KeyboardEvent) => {
      if (isEnterInField(event) && !isDialogOpen()) this.props.onLeave();
    };
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: the fields in it have the focus
      <div ref={this.props.scroller} className="record-form stack" onFocus={use} onKeyDown={leave}>
        {this.props.children}
      </div>
    );
  }
}
