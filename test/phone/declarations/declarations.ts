/** What a native side takes for a value, whichever way its library declares it. */
export type Takes = {
  kind: 'anything' | 'text' | 'number' | 'whole' | 'boolean' | 'function' | 'list' | 'record';
  /** It may be null or missing. */
  optional?: boolean;
  /** It may be missing, but not null. */
  hasDefault?: boolean;
  /** Of a list. */
  of?: Takes;
  /** Of a record, as far as they are known. */
  fields?: Readonly<Record<string, Takes>>;
  /** The only values. */
  options?: readonly (string | number)[];
};

export type FunctionDeclaration = {
  /** Null: unknown. */
  params: readonly Takes[] | null;
  isAsync: boolean;
  /** What it gives when nobody has anything to say. */
  answer?: unknown;
};
export type FunctionDeclarations = Readonly<Record<string, FunctionDeclaration>>;

export type ViewDeclaration = {
  props: Readonly<Record<string, Takes>>;
  /** Null: unknown. */
  commands: readonly string[] | null;
};

export type ClassDeclaration = { functions: FunctionDeclarations; properties: readonly string[] };
export type ExpoModuleDeclaration = ClassDeclaration & {
  classes: Readonly<Record<string, ClassDeclaration>>;
};

/** What the native sides of all libraries have, by the names under which scripts ask for it. */
export type Declarations = {
  reactNative: Readonly<Record<string, FunctionDeclarations>>;
  expo: Readonly<Record<string, ExpoModuleDeclaration>>;
  views: Readonly<Record<string, ViewDeclaration>>;
  /** Of the app and its libraries, one after the other. */
  manifest: string;
};
