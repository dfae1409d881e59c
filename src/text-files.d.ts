/** Files that the build hands over as text: `import x from './x.svg' with { loader: 'text' }`. */
declare module '*.svg' {
  const text: string;
  export default text;
}
