/** The type of a native parameter or property, from either kind of declaration. */
export type Takes = {
  kind: 'anything' | 'text' | 'number' | 'whole' | 'boolean' | 'function' | 'list' | 'record';
  /** May be null or missing. */
  optional?: boolean;
  /** May be missing, but not null. */
  hasDefault?: boolean;
  of?: Takes;
  fields?: Readonly<Record<string, Takes>>;
  options?: readonly (string | number)[];
};

export type FunctionDeclaration = {
  /** Null when unknown. */
  params: readonly Takes[] | null;
  isAsync: boolean;
  /** The default result. */
  answer?: unknown;
};
export type FunctionDeclarations = Readonly<Record<string, FunctionDeclaration>>;

export type ViewDeclaration = {
  props: Readonly<Record<string, Takes>>;
  /** Null when unknown. */
  commands: readonly string[] | null;
};

export type ClassDeclaration = { functions: FunctionDeclarations; properties: readonly string[] };
export type ExpoModuleDeclaration = ClassDeclaration & {
  classes: Readonly<Record<string, ClassDeclaration>>;
};

export type Declarations = {
  reactNative: Readonly<Record<string, FunctionDeclarations>>;
  expo: Readonly<Record<string, ExpoModuleDeclaration>>;
  views: Readonly<Record<string, ViewDeclaration>>;
  manifest: string;
};
