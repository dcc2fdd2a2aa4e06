/** Shows games one after the other. The one that is shown stays the first until it is over, so nobody can add it again. */
export class ExternalMinigameQueue {
  readonly #ids: string[] = [];

  /** `show` never fails; it answers false when no further game may be shown. */
  constructor(private readonly show: (gameId: string) => Promise<boolean>) {}

  async enqueueGame(gameId: string): Promise<void> {
    if (this.#ids.includes(gameId) || this.#ids.push(gameId) > 1) return;
    let goesOn = true;
    while (goesOn && this.#ids.length > 0) {
      goesOn = await this.show(this.#ids[0]!);
      this.#ids.shift();
    }
  }
}
