type Fields = Map<string, unknown>;

/** Something that has happened, with what is to be known of it. */
export class EventRecord {
  fields: Fields;

  /** A map is shared, not copied. */
  constructor(
    public name: string,
    fields: Fields | Iterable<readonly [field: string, value: unknown]> = [],
  ) {
    this.fields = fields instanceof Map ? fields : new Map(fields);
  }

  with(pairs: Iterable<readonly [field: string, value: unknown]>): this;
  with(field: string, value: unknown): this;
  with(given: string | Iterable<readonly [string, unknown]>, value?: unknown): this {
    for (const [field, each] of typeof given === 'string' ? [[given, value] as const] : given) this.fields.set(field, each);
    return this;
  }

  /** Has the same fields from then on: what one gets, the other has. */
  clone(): EventRecord {
    return new EventRecord(this.name, this.fields);
  }
  copyFrom({ name, fields }: EventRecord): void {
    [this.name, this.fields] = [name, fields];
  }
  toString(): string {
    return `Event #${this.name}`;
  }
}
