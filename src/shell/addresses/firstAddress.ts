// Phones ask about every address by themselves: see `redirectSystemPath`.
export {};
