import {
  memo,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  type RefObject,
} from 'react';
import { ScrollView } from 'react-native';

import { MasonryDriver, NOTHING_DRAWN } from './masonry-driver';
import { CONTENT_STYLE, type Identified, type MasonryProps } from './masonry-props';

type CellSettings<Row extends Identified> = Pick<
  MasonryProps<Row>,
  'numColumns' | 'renderItem' | 'extraData'
> & { driver: MasonryDriver };

function Cell<Row extends Identified>({
  row,
  driver,
  numColumns,
  renderItem,
  extraData,
}: CellSettings<Row> & { row: Row }) {
  const cell = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => driver.watchCell(cell.current!, row.id), [driver, row.id]);
  return (
    <div
      ref={cell}
      style={{ position: 'absolute', width: `${100 / numColumns}%`, contain: 'layout style' }}
    >
      {renderItem({ item: row, extraData })}
    </div>
  );
}

// The compiler keeps no elements of a loop, so each cell has to see for itself that it is unchanged.
const KeptCell = memo(Cell) as typeof Cell;

type CellsProps<Row extends Identified> = CellSettings<Row> &
  Pick<MasonryProps<Row>, 'data' | 'onEndReached' | 'ListFooterComponent'> & {
    areaRef: RefObject<HTMLDivElement | null>;
  };

/** The only part of the list that is drawn again by scrolling. */
function Cells<Row extends Identified>({
  areaRef,
  data,
  onEndReached,
  ListFooterComponent,
  ...settings
}: CellsProps<Row>) {
  const { driver } = settings;
  const [drawing, setDrawing] = useState(NOTHING_DRAWN);
  useLayoutEffect(() => driver.drawWith(setDrawing), [driver]);
  useLayoutEffect(() => driver.didDraw(drawing), [driver, drawing]);

  const rows = new Map(data.map((row) => [row.id, row]));

  const signalEnd = useEffectEvent(() => onEndReached?.());
  useEffect(() => {
    if (drawing.isNearEnd && driver.isNearEnd() && data.length > 0) signalEnd();
  }, [driver, drawing.isNearEnd, data]);

  return (
    <>
      <div ref={areaRef} style={{ position: 'relative', overflowAnchor: 'none' }}>
        {drawing.slots.map((id, slot) => {
          const row = rows.get(id);
          return row && <KeptCell key={slot} row={row} {...settings} />;
        })}
      </div>
      {drawing.isNearEnd && ListFooterComponent}
    </>
  );
}

function Columns<Row extends Identified>({
  ref,
  data,
  numColumns,
  renderItem,
  extraData,
  onEndReached,
  onScroll,
  contentContainerStyle,
  ListHeaderComponent,
  ListEmptyComponent,
  ListFooterComponent,
  ...scrollProps
}: MasonryProps<Row>) {
  const scroller = useRef<ScrollView>(null);
  const area = useRef<HTMLDivElement>(null);
  const [driver] = useState(() => new MasonryDriver(numColumns));

  useLayoutEffect(
    () => driver.attach(scroller.current!.getScrollableNode(), area.current!),
    [driver],
  );
  useLayoutEffect(() => driver.setRows(data), [driver, data]);
  useImperativeHandle(ref, () => ({
    getAbsoluteLastScrollOffset: () => driver.offset(),
    getFirstItemOffset: () => area.current?.offsetTop ?? 0,
    heightsBelow: () => driver.heightsBelow(),
    scrollToOffset: ({ offset, animated }) => scroller.current?.scrollTo({ y: offset, animated }),
  }));

  return (
    <ScrollView
      scrollEventThrottle={16}
      {...scrollProps}
      ref={scroller}
      testID="listing-grid"
      contentContainerStyle={[CONTENT_STYLE, contentContainerStyle]}
      onScroll={(event) => {
        // The last event of a scroll comes late, and reads 0 if the list was covered meanwhile.
        if (!driver.isShown()) return;
        driver.follow();
        onScroll?.(event);
      }}
    >
      {ListHeaderComponent}
      {data.length === 0 && ListEmptyComponent}
      <Cells
        areaRef={area}
        driver={driver}
        data={data}
        numColumns={numColumns}
        renderItem={renderItem}
        extraData={extraData}
        onEndReached={onEndReached}
        ListFooterComponent={ListFooterComponent}
      />
    </ScrollView>
  );
}

/** The phones' list draws and measures new cells in one go, which in a browser takes several frames. */
export function Masonry<Row extends Identified>(props: MasonryProps<Row>) {
  return <Columns key={props.numColumns} {...props} />;
}
