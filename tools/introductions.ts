/** Files whose introduction stands between two imports, where it seems to speak of the next one. Sorting the imports takes it there. */
export function slippedIntroductions(sources: ReadonlyMap<string, string>): string[] {
  return [...sources].flatMap(([file, text]) => {
    const above = /^(?:import [^;]*;\n)+(?=\/\*\*(?:[^*]|\*(?!\/))*\*\/\s*import )/.exec(text)?.[0];
    return above
      ? [`${file}:${above.split('\n').length}: the introduction stands between imports. Put it first, with an empty line below it.`]
      : [];
  });
}
