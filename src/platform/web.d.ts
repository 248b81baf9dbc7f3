declare module 'react-native-web' {
  /** An element of the page's own, with a style as components take it. */
  export function unstable_createElement(tag: string, props: object): import('react').ReactElement;
}
