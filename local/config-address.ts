/** Where the game server of this computer has its configuration. */
export const configAddress = '/server/mirabond/qp_fb_en_client/assets/dynamicConfig.json';
