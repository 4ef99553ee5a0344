declare module 'deno/install_api.cjs' {
  /** The path of the Deno program. */
  export function runInstall(): string;
}
