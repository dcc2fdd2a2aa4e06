import { declareOnce } from './declare-once.ts';

/** What lies on the server for whoever has its address, without a login. */
export const writtenDocuments = new Map<string, () => object>();

/** A file of JSON, written when somebody first reads it. Gives the address, for dynamic assets that lead there. */
export function document(path: string, write: () => object): string {
  declareOnce('document', path);
  let written: object | undefined;
  writtenDocuments.set(path, () => (written ??= write()));
  return `/server/${path}`;
}
