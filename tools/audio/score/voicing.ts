/*
 * Chooses the pitches of a group of voices for each chord so that the loop as a whole costs
 * little. `spreads` lists the candidates, `costOf` rates each one by itself and `costOfMove` rates
 * the change between two of them. `findVoicing` then extends the cheapest routes chord by chord
 * and adds the move back to the first chord. Routes store indexes into `options`, which become
 * pitches only at the end.
 */
import { wrap } from "../signal/units";
import type { Chord } from "./chords";
import { toneOf } from "./key";
import { isDissonant, type Note, soundingAt } from "./notes";

export interface VoicingTask {
  readonly chords: readonly Chord[];
  readonly bassNotes: readonly number[];
  readonly lead: readonly Note[];
  readonly loopBeats: number;
  readonly voices: number;
  readonly lowest: number;
  readonly highest: number;
  /** Patterns may cross the melody. Sustained voices stay below it. */
  readonly mayCrossLead: boolean;
}

interface Option {
  readonly notes: readonly number[];
  readonly cost: number;
}

interface Route {
  readonly cost: number;
  readonly path: readonly number[];
}

/** Returns all ways to distribute a chord's notes over the voices, from the lowest up. */
function spreads(tones: readonly number[], count: number, lowest: number, highest: number): number[][] {
  if (count === 0) return [[]];
  const all: number[][] = [];
  const grow = (notes: readonly number[]) => {
    if (notes.length === count) {
      all.push([...notes]);
      return;
    }
    const last = notes.at(-1);
    // Neighbouring voices rise by 1 to 10 semitones, so no pitch occurs twice.
    const top = last === undefined ? highest : Math.min(highest, last + 10);
    for (let note = last === undefined ? lowest : last + 1; note <= top; note++) {
      if (tones.includes(toneOf(note))) grow([...notes, note]);
    }
  };
  grow([]);
  return all;
}

/** The cost of a single voicing: missing and doubled notes, dense intervals, clashes with the melody. */
function costOf(
  notes: readonly number[],
  chord: Chord,
  leadTone: number | undefined,
  task: VoicingTask,
): number {
  const tones = notes.map(toneOf);
  // Tones that the bass or the lead already supplies may be left out of the voices at no cost.
  const missing = new Set(chord.tones.filter((tone) => tone !== chord.bass && tone !== leadTone));
  for (const tone of tones) missing.delete(tone);
  let cost = 3 * missing.size + 3 * (tones.length - new Set(tones).size);
  // A missing third costs 17 in all: 3 as a missing tone and 14 here.
  if (missing.has(chord.third)) cost += 14;
  const thirds = [...tones, chord.bass, leadTone].filter((tone) => tone === chord.third).length;
  if (thirds > 1) cost += 4;
  for (let i = 1; i < notes.length; i++) {
    const gap = notes[i]! - notes[i - 1]!;
    if (gap < 3) cost += gap === 1 ? 9 : 3;
  }
  for (const { at, beats, pitch } of task.lead) {
    const together = Math.min(at + beats, chord.at + chord.beats) - Math.max(at, chord.at);
    // Overlaps of up to 0.3 beats are free; one voice that clashes for two beats costs 10.
    if (together > 0.3) cost += 5 * together * notes.filter((note) => isDissonant(pitch, note)).length;
  }
  const middle = notes.reduce((sum, note) => sum + note, 0) / notes.length;
  return cost + Math.abs(middle - (task.lowest + task.highest) / 2) * 0.5;
}

const isHollow = (interval: number) => interval === 0 || interval === 7;

/** The cost of a chord change: large movements, and parallel fifths and octaves. */
function costOfMove(
  from: readonly number[],
  to: readonly number[],
  outerFrom: number[],
  outerTo: number[],
): number {
  let cost = 0;
  from.forEach((note, i) => {
    const way = Math.abs(note - to[i]!);
    // Two semitones cost 1 but three cost 4.8, which strongly favours steps over leaps.
    cost += way <= 2 ? way * 0.5 : way * 1.6;
  });
  const before = [...outerFrom, ...from];
  const after = [...outerTo, ...to];
  for (let x = 0; x < before.length; x++) {
    for (let y = x + 1; y < before.length; y++) {
      const interval = wrap(before[y]! - before[x]!, 12);
      const next = wrap(after[y]! - after[x]!, 12);
      const bothMove = before[x] !== after[x] && before[y] !== after[y];
      // A bass going from 48 to 50 under a voice going from 55 to 57 keeps the interval 7 and
      // costs 15. If either note stays put, nothing is added.
      if (bothMove && interval === next && isHollow(interval)) cost += 15;
    }
  }
  return cost;
}

/** Finds the voicings with the least movement over the whole loop. Returns a list of notes for each chord. */
export function findVoicing(task: VoicingTask): number[][] {
  const { chords, bassNotes, lead, loopBeats } = task;
  const leadNotes = chords.map(({ at }) =>
    task.mayCrossLead ? undefined : soundingAt(lead, at, loopBeats)?.pitch,
  );
  const options = chords.map((chord, k): Option[] => {
    const leadNote = leadNotes[k];
    // The lead note at the start of the chord sets the limit, one semitone below it. Without one
    // the fallback is 127, which leaves the part's own range in charge.
    const highest = Math.min(task.highest, (leadNote ?? 128) - 1);
    const all = spreads(chord.tones, task.voices, task.lowest, highest);
    if (all.length === 0) throw new Error(`No room for ${task.voices} voices at chord ${chord.text}.`);
    const leadTone = leadNote === undefined ? undefined : toneOf(leadNote);
    return all.map((notes) => ({ notes, cost: costOf(notes, chord, leadTone, task) }));
  });
  const moveCost = (from: number, to: number, a: Option, b: Option) => {
    const [leadFrom, leadTo] = [leadNotes[from], leadNotes[to]];
    // The lead counts only if it is known at both chords, because `costOfMove` compares entries by
    // index and the two lists must line up.
    const hasLead = leadFrom !== undefined && leadTo !== undefined;
    return costOfMove(
      a.notes,
      b.notes,
      [bassNotes[from]!, ...(hasLead ? [leadFrom] : [])],
      [bassNotes[to]!, ...(hasLead ? [leadTo] : [])],
    );
  };

  const last = chords.length - 1;
  let best: Route = { cost: Number.POSITIVE_INFINITY, path: [] };
  options[0]!.forEach((start, s) => {
    // Starts above 12 are dropped if a cheaper one exists, which saves a full search for each. If
    // all are above 12, all stay.
    if (start.cost > 12 && options[0]!.some(({ cost }) => cost <= 12)) return;
    let routes: Route[] = [{ cost: start.cost, path: [s] }];
    for (let k = 1; k < chords.length; k++) {
      // Keeps just the cheapest route to each option of chord k. With routes at 5 and 7 and moves
      // of 6 and 1, the second wins with 8, before the option's own cost.
      routes = options[k]!.map((option, i) => {
        const costs = routes.map(
          ({ cost, path }) => cost + moveCost(k - 1, k, options[k - 1]![path.at(-1)!]!, option),
        );
        const cheapest = costs.indexOf(Math.min(...costs));
        return { cost: costs[cheapest]! + option.cost, path: [...routes[cheapest]!.path, i] };
      });
    }
    for (const { cost, path } of routes) {
      // The way back depends on the first voicing, which is why each start needs its own search.
      const closed = cost + moveCost(last, 0, options[last]![path.at(-1)!]!, start);
      if (closed < best.cost) best = { cost: closed, path };
    }
  });
  return best.path.map((choice, k) => [...options[k]![choice]!.notes]);
}
