const clientFiles = import.meta.glob([
  '../{framework,net,shell,lobby,machine,bonus,store,machines,minigames,offers,features}/**/*.ts',
  '!../**/*.{test,scene,server,look}.ts',
  '!../**/{testkit,stand-in,server,look,art,stories}.ts',
  '!../machine/{server,look}/**',
]);

/**
 * Loads all code of the client, so that whatever it declares is declared. One file after the other: of files that need each other, the
 * test runner may otherwise show one to the next before it is ready.
 */
export async function loadClient(): Promise<void> {
  for (const load of Object.values(clientFiles)) await load();
}

/** The path from the repository's root of a file that a glob in this folder has found. */
export const placeOf = (file: string) => file.replace('../', 'src/');
