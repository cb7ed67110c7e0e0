/** Whether the name contains the searched text, in upper or lower case. */
export function isFound(name: string, searched: string): boolean {
  return name.toLowerCase().includes(searched.toLowerCase());
}

/** The pieces of a name, by turns without and with the searched text: "Morcef" and "or" give "M", "or", "cef". */
export function piecesOf(name: string, searched: string): string[] {
  if (!searched) return [name];
  const literally = searched.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  return name.split(new RegExp(`(${literally})`, 'gi'));
}
