import { packThings } from "../writing/pack-things";

const { thing } = packThings("modern");

const ON = { action: "active" };

export const LIGHT = thing("light", "Strip Light", "decor", "strip-light", { ...ON, collision: false });
export const HEATER = thing("heater", "Electric Heater", "decor", "heater", ON);
export const SHELVING = thing("shelving", "Shelving Unit", "decor", "shelving");
export const AWNING = thing("awning", "Shop Awning", "decor", "awning", { collision: false });
export const DOOR = thing("door", "Door", "door", "front-door");
export const SHUTTER = thing("shutter", "Roller Shutter", "door", "shutter");

/** Containers of one kind always contain the same amount of gold. The texts hint at their owners. */
export const holdall = (text: string) =>
  thing("holdall", "Holdall", "container", "holdall", { gold: 18, text });
export const crate = (text: string) =>
  thing("crate", "Delivery Crate", "container", "delivery-crate", { gold: 25, text });
export const locker = (text: string) =>
  thing("locker", "Staff Locker", "container", "staff-locker", { gold: 11, text });
export const bin = (text: string) =>
  thing("bin", "Wheelie Bin", "container", "wheelie-bin", { gold: 5, text });

export const bed = (text: string) => thing("bed", "Bed", "rest", "bed", { text });
export const cashMachine = (text: string) =>
  thing("atm", "Cash Machine", "readable", "cash-machine", { ...ON, text });
export const notice = (text: string, id = "notice") =>
  thing(id, "Notice Board", "readable", "noticeboard", { text });
export const fuseBox = (text: string) =>
  thing("fusebox", "Fuse Box", "switch", "fuse-box", { activeAction: "active", text });
