/** Calls something out in the document, where the game and these scripts hear each other. */
export const tell = (event: string, detail?: unknown): void => void document.dispatchEvent(new CustomEvent(event, { detail }));
