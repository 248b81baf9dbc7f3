import { createContext, use, useEffect, useRef, useState } from 'react';
import type { LayoutChangeEvent, View } from 'react-native';

type Label = { height: number; setRoom: (height: number) => void };

/** Labels with the same top stand on one line. A screen that isn't shown has no places. */
const placeOf = ([view, label]: [View, Label]) =>
  new Promise<Label & { top: number; isShown: boolean }>((resolve) => {
    view.measureInWindow((_, top, width) => resolve({ ...label, top: Math.round(top), isShown: width > 0 }));
  });

/** The labels in a grid's narrow cells. On each line all get the room of the highest, so that their fields are level. */
export function gridLabels() {
  const labels = new Map<View, Label>();
  let planned: ReturnType<typeof setTimeout> | undefined;

  const level = async () => {
    const places = (await Promise.all([...labels].map(placeOf))).filter(({ isShown }) => isShown);
    const rooms = new Map<number, number>();
    for (const { top, height } of places) rooms.set(top, Math.max(height, rooms.get(top) ?? 0));
    for (const { top, setRoom } of places) setRoom(rooms.get(top) ?? 0);
  };
  const plan = () => {
    clearTimeout(planned);
    planned = setTimeout(level);
  };
  return {
    set(view: View, label: Label) {
      labels.set(view, label);
      plan();
    },
    remove(view: View) {
      if (labels.delete(view)) plan();
    },
  };
}

/** Given by cells that share their line with others. */
export const CellLabels = createContext<ReturnType<typeof gridLabels> | undefined>(undefined);

/** For the line of a label: the room that it gets, and what tells how high the text itself is. */
export function useLabelRoom() {
  const labels = use(CellLabels);
  const line = useRef<View>(null);
  const [room, setRoom] = useState(0);
  useEffect(() => {
    const view = line.current;
    return () => {
      if (view) labels?.remove(view);
    };
  }, [labels]);
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (line.current) labels?.set(line.current, { height: layout.height, setRoom });
  };
  return { line, room, onLayout: labels && measure };
}
