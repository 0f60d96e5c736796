/** A message from the page to the host. An argument is a list with one element, or an empty list for `undefined`. */
export type PageMessage =
  | { kind: "invoke"; id: string; channel: string; args: unknown[][] }
  | { kind: "send"; channel: string; args: unknown[][] }
  | { kind: "navigate"; url: string; reload: boolean }
  | { kind: "resize"; width: number; height: number }
  /** Reports whether the page could read a message from its files. */
  | { kind: "delivered"; delivery: string; read: boolean };

/** A message from the host to the page. `value` is missing for `undefined`. */
export type HostMessage =
  { kind: "reply"; id: string; value?: unknown } | { kind: "failure"; id: string; message: string };

/**
 * How a message reaches the page: as JSON, packed as base64, or packed in files that arrive one by one.
 * `abandoned` names a delivery whose remaining files won't arrive.
 */
export type HostDelivery = { text: string } | { base64: string } | DeliveredFile | { abandoned: string };

export interface DeliveredFile {
  file: string;
  delivery: string;
  first: boolean;
  last: boolean;
}

/** All forms except JSON are encoded as base64. */
export type MessageForm = "json" | "packed" | "packed and compressed";

/** A piece of a message from the page. The last piece completes it. */
export interface PagePiece {
  data: string;
  /** Discards earlier pieces, which belong to a page that closed while it was sending. */
  first: boolean;
  last: boolean;
  form: MessageForm;
}

export function packArguments(args: unknown[]): unknown[][] {
  return args.map((argument) => (argument === undefined ? [] : [argument]));
}

export function unpackArguments(args: unknown[][]): unknown[] {
  return args.map((argument) => argument[0]);
}
