/** The player has turned back. */
export class Cancelled extends Error {
  override name = 'Cancelled';

  constructor(what: string) {
    super(`The player has cancelled ${what}.`);
  }
}
