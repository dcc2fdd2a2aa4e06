export const normalizeSlashes = (path: string): string => path.replaceAll('\\', '/');
/** "Shop/Popup" of "Shop\Popup\scene.object". */
export const getFolderPath = (path: string): string => normalizeSlashes(path).replace(/\/?[^/]*$/, '');
/** "scene.object" of "Shop/Popup/scene.object". */
export const getFileName = (path: string): string => normalizeSlashes(path).replace(/^.*\//, '');
/** "Popup/scene.object" of "Shop/Popup/scene.object" in "Shop". */
export const getSubPath = (path: string, root: string): string => path.slice(root.length).replace(/^[\\/]+|[\\/]+$/g, '');
