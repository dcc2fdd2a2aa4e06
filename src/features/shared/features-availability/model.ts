/** What has been switched since the last report. A feature that goes on and off again counts once, as it is now. */
export class FeatureStatesBuffer {
  readonly #states = new Map<string, boolean>();

  get hasUpdates(): boolean {
    return this.#states.size > 0;
  }

  /** Takes down in what the features that are on now differ from those that were. */
  compare(before: readonly string[], now: readonly string[]): void {
    for (const id of now) if (!before.includes(id)) this.#states.set(id, true);
    for (const id of before) if (!now.includes(id)) this.#states.set(id, false);
  }

  flush(): { active: string[]; inactive: string[] } {
    const ids = [...this.#states.keys()];
    const active = ids.filter((id) => this.#states.get(id));
    const inactive = ids.filter((id) => !this.#states.get(id));
    this.#states.clear();
    return { active, inactive };
  }
}
