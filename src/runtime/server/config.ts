/** Sections of the remote configuration, each from key to value. */
export type ConfigDocument = Readonly<Record<string, Readonly<Record<string, unknown>>>>;

/** The values by `section:key`; those of the section `client` by their bare key too. */
export const configFrom = (document: ConfigDocument): Readonly<Record<string, unknown>> =>
  Object.fromEntries(
    Object.entries(document).flatMap(([section, values]) =>
      Object.entries(values).flatMap(([key, value]) =>
        section === 'client'
          ? [
              [key, value],
              [`client:${key}`, value],
            ]
          : [[`${section}:${key}`, value]],
      ),
    ),
  );

export async function loadConfig(address: string): Promise<Readonly<Record<string, unknown>>> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`The configuration ${address} cannot be had: status ${answer.status}.`);
  return configFrom((await answer.json()) as ConfigDocument);
}
