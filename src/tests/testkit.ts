const clientFiles = import.meta.glob([
  '../{framework,net,shell,lobby,machine,bonus,store,machines,minigames,offers,features}/**/*.ts',
  '!../**/*.{test,scene,server,look}.ts',
  '!../**/{testkit,stand-in,server,look,art,stories}.ts',
  '!../machine/{server,look}/**',
]);

/** Loads all code of the client, so that whatever it declares is declared. */
export const loadClient = () => Promise.all(Object.values(clientFiles).map((load) => load()));

/** The path from the repository's root of a file that a glob in this folder has found. */
export const placeOf = (file: string) => file.replace('../', 'src/');
