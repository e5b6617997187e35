// On phones the router asks `redirectSystemPath` for every address.
export {};
