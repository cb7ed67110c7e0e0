/** A 32-bit hash of a text. */
export function hash(text: string, seed = 0x811c9dc5): number {
  let value = seed;
  for (let place = 0; place < text.length; place++) {
    // Above 2^53 a plain `*` would lose the low bits that `Math.imul` keeps.
    value = Math.imul(value ^ text.charCodeAt(place), 0x01000193);
  }
  return mix(value);
}

export function mix(value: number): number {
  const mixed = Math.imul(value ^ (value >>> 16), 0x85ebca6b);
  // `>>> 0` makes the result unsigned: -1 becomes 4294967295.
  return (mixed ^ (mixed >>> 13)) >>> 0;
}
