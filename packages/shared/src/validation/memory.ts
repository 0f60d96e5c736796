interface Remembered {
  inputs: readonly unknown[];
  result: unknown;
}

const NO_INPUTS: readonly unknown[] = [];

/**
 * Lets the next run of the validator re-use what it worked out about records that have not changed since.
 * Edits never change a record in place, so a record that is still the same object still gives the same
 * result. Only functions that read nothing but their arguments can be remembered.
 */
export class ValidationMemory {
  readonly #results = new Map<unknown, WeakMap<object, Remembered>>();

  recall<Subject extends object, Inputs extends unknown[], Result>(
    compute: (subject: Subject, ...inputs: Inputs) => Result,
    subject: Subject,
    ...inputs: Inputs
  ): Result {
    const ofSubjects = this.#resultsOf(compute);
    const known = ofSubjects.get(subject);
    if (known?.inputs.every((input, index) => input === inputs[index])) return known.result as Result;
    const result = compute(subject, ...inputs);
    ofSubjects.set(subject, { inputs, result });
    return result;
  }

  knows<Subject extends object>(compute: (subject: Subject) => unknown, subject: Subject): boolean {
    return this.#resultsOf(compute).has(subject);
  }

  /** Spares the computation for a subject whose result is known beforehand. */
  learn<Subject extends object, Result>(
    compute: (subject: Subject) => Result,
    subject: Subject,
    result: Result,
  ): void {
    this.#resultsOf(compute).set(subject, { inputs: NO_INPUTS, result });
  }

  #resultsOf(compute: unknown): WeakMap<object, Remembered> {
    let ofSubjects = this.#results.get(compute);
    if (!ofSubjects) {
      ofSubjects = new WeakMap();
      this.#results.set(compute, ofSubjects);
    }
    return ofSubjects;
  }
}
