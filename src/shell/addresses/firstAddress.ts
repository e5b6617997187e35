// Phones need nothing here: their router passes every address to `redirectSystemPath`.
export {};
