import { type StatusBarStyle, setStatusBarStyle } from 'expo-status-bar';

type Cover = { signs: StatusBarStyle };

let ofScreen: StatusBarStyle = 'auto';
let covers: Cover[] = [];
const draw = () => setStatusBarStyle(covers.at(-1)?.signs ?? ofScreen);

/** The phone's own signs, such as its clock, lie over the top of the app: light ones suit a dark ground. */
export const statusBar = {
  /** For the screen in focus. */
  show(signs: StatusBarStyle): void {
    ofScreen = signs;
    draw();
  },
  /** For what lies over the screens, which may open and take the focus meanwhile. The returned function ends it. */
  cover(signs: StatusBarStyle): () => void {
    const own = { signs };
    covers = [...covers, own];
    draw();
    return () => {
      covers = covers.filter((cover) => cover !== own);
      draw();
    };
  },
};
