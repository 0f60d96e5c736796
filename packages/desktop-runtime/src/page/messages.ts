/** What the page sends to the host. An argument is a one-element list, or an empty one for `undefined`. */
export type PageMessage =
  | { kind: "invoke"; id: string; channel: string; args: unknown[][] }
  | { kind: "send"; channel: string; args: unknown[][] }
  | { kind: "navigate"; url: string; reload: boolean }
  | { kind: "resize"; width: number; height: number }
  /** The page has read a message from its file, or could not. */
  | { kind: "delivered"; delivery: string; read: boolean };

/** What the host sends to the page. `value` is absent for `undefined`. */
export type HostMessage =
  { kind: "reply"; id: string; value?: unknown } | { kind: "failure"; id: string; message: string };

/** How a message reaches the page: as JSON, packed and written in base64, or packed in files that come one by one. */
export type HostDelivery = { text: string } | { base64: string } | DeliveredFile | { abandoned: string };

export interface DeliveredFile {
  file: string;
  delivery: string;
  first: boolean;
  last: boolean;
}

/** All but JSON are written in base64. */
export type MessageForm = "json" | "packed" | "packed and compressed";

/** One piece of a page message; the last piece completes it. */
export interface PagePiece {
  data: string;
  /** What came before it belongs to a page that was left while it sent. */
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
