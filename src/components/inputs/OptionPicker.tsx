import { useRef, useState } from 'react';
import { FlatList } from 'react-native';
import { OptionRow } from './OptionRow';
import { choiceOf, type Selection, type SelectOption, searchIn, selectionText, toggled } from './options';
import { NothingFound, PickerFrame } from './PickerFrame';

export type OptionPickerProps<Option extends SelectOption> = {
  options: readonly Option[];
  /** What is chosen when the sheet opens. */
  chosen: Option[];
  multiSelect: boolean;
  /** The search box adds entries of its own instead of searching. */
  withUnknownList: boolean;
  onSearchItem?: (text: string) => void;
  onSubmitSearchValue?: (text: string) => void;
  onSelection: (selection: Selection<Option>) => void;
  onClose: () => void;
};

/** The content of a select's sheet. It lives from opening to closing, on the options and the choice of the opening. */
export function OptionPicker<Option extends SelectOption>({
  multiSelect,
  withUnknownList,
  ...props
}: OptionPickerProps<Option>) {
  const [options, setOptions] = useState(props.options);
  const [selection, setSelection] = useState(props.chosen);
  const [text, setText] = useState('');
  const isChosen = choiceOf(selection);
  const start = useStartAt(props.options.find(choiceOf(props.chosen)));
  const find = searchIn(options);
  const listed = withUnknownList ? options : find(text);

  const search = (next: string) => {
    props.onSearchItem?.(next);
    setText(next);
  };
  const addTyped = () => {
    const typed = text.trim();
    const entry = { value: typed, label: typed } as Option;
    if (!withUnknownList || !typed || isChosen(entry)) return selection;
    if (!choiceOf(options)(entry)) setOptions([...options, entry]);
    const added = toggled(entry, selection, multiSelect);
    setSelection(added);
    setText('');
    return added;
  };
  const toggle = (option: Option) => setSelection((now) => toggled(option, now, multiSelect));
  const submitSearch = () => {
    props.onSubmitSearchValue?.(text);
    addTyped();
  };
  const select = () => {
    const selectedData = addTyped();
    props.onSelection({ text: selectionText(selectedData), selectedData });
  };
  const free = listed.filter(({ disabled }) => !disabled);
  const allChosen = free.every(isChosen);
  /** What isn't listed, or can't be pressed, stays as it is. */
  const toggleAll = () => {
    const isFree = choiceOf(free);
    const others = selection.filter((option) => !isFree(option));
    setSelection(allChosen ? others : [...others, ...free]);
  };

  return (
    <PickerFrame
      search={{
        value: text,
        onChangeText: search,
        onSubmitEditing: submitSearch,
        ...(withUnknownList && { icon: 'plus', onPressIcon: submitSearch }),
      }}
      canSelect={selection.length > 0 || (withUnknownList && !!text.trim())}
      onSelect={select}
      onClose={props.onClose}
    >
      {multiSelect && free.length > 0 && (
        <OptionRow option={{ label: 'Selectează tot' }} isChosen={allChosen} onPress={toggleAll} />
      )}
      <FlatList
        {...start}
        data={listed as Option[]}
        extraData={selection}
        keyExtractor={({ value }) => String(value)}
        keyboardShouldPersistTaps="handled"
        initialNumToRender={FIRST_ROWS}
        ListEmptyComponent={text ? <NothingFound text={text} /> : undefined}
        windowSize={SCREENS_DRAWN}
        renderItem={({ item }) => <OptionRow option={item} isChosen={isChosen(item)} onPress={toggle} />}
      />
    </PickerFrame>
  );
}

const FIRST_ROWS = 14;
/** The one in sight, and as many again above and below it. */
const SCREENS_DRAWN = 5;

/** Opens a long list at the option given. Rows are of all heights: the way there is guessed, then mended. */
function useStartAt(option?: SelectOption) {
  const list = useRef<FlatList>(null);
  const tries = useRef(0);
  const go = () => {
    tries.current += 1;
    if (option) list.current?.scrollToItem({ item: option, animated: false, viewPosition: 0.3 });
  };
  return {
    ref: list,
    onLayout: () => tries.current === 0 && go(),
    onScrollToIndexFailed: ({ index, averageItemLength }: { index: number; averageItemLength: number }) => {
      list.current?.scrollToOffset({ offset: averageItemLength * index, animated: false });
      if (tries.current < MOST_TRIES) setTimeout(go, DRAWING);
    },
  };
}

const MOST_TRIES = 5;
/** What rows need to be drawn and measured, in milliseconds. */
const DRAWING = 50;
