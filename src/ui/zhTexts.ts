export const ZH_TEXTS: ReadonlyMap<string, string> = new Map([['Ready', '就绪']]);
export const ZH_GAME_TEXTS: ReadonlyMap<string, string> = new Map();
