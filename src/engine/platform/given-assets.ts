/**
 * What the scripts before the game have settled on phones and desktops: which set of pictures the device gets, and where
 * its packages lie. On a page there is nothing of it: the set follows the screen, and the packages lie beside the page.
 */
export const givenAssets = {
  get set(): number | undefined {
    return globalThis.app_vars?.client_assets_group;
  },
  /** The folder in which all sets are. */
  get server(): string {
    return globalThis.app_vars?.new_client_assets_server?.replace(/\/$/, '') ?? 'assets';
  },
  /** The folder of a package that came with the app. */
  packaged(set: number, id: string, version: string, locale: string): string | undefined {
    return (set === this.set && app_vars.assetsPathResolver?.(id, version, locale)) || undefined;
  },
};
