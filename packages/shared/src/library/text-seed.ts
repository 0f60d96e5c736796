/** A number from 0 to 2³² − 1 that always belongs to the same text (32-bit FNV-1a over its code units). */
export function seedOf(text: string): number {
  let hash = 2166136261;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619);
  }
  return hash >>> 0;
}
