/*
 * Shows one page of rows and the controls to move between pages. `DataTable` first settles loading
 * and emptiness, then picks `Table` or `Cards` by window width and puts `Pager` under it. Both
 * layouts draw from the same column definitions and share `RowBox` for pressing and `Body` for
 * vertical scrolling. Nothing here slices, sorts or fetches: page and size belong to the caller,
 * who hears of changes through callbacks and passes new rows back in.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Chip } from './Chip';
import { IconButton } from './IconButton';
import { LoadingState } from './states';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { radius, spacing, wideScreenBreakpoint } from './tokens';

/**
 * One definition serves both layouts: a column of the table, or a labelled line in a card.
 */
export interface DataTableColumn<Row> {
  /**
   * The React key of the cell, so it must be unique among the columns; it is not used to read from
   * the row.
   */
  key: string;
  label: string;
  /**
   * Counts only in the table; cards ignore it.
   */
  width?: number;
  /**
   * Its result is placed straight inside a `View`, so plain text has to come wrapped in a text
   * component.
   */
  render: (row: Row) => ReactNode;
}

interface TableProps<Row> {
  columns: readonly DataTableColumn<Row>[];
  /** The rows of the page that is shown. */
  data: readonly Row[];
  /**
   * The index is the position within this page, starting at 0 again on the next one, so an id from
   * the row makes the steadier key.
   */
  keyExtractor: (row: Row, index: number) => string;
  /**
   * Without it the rows are plain views that can't be pressed.
   */
  onRowPress?: (row: Row) => void;
  /** A row's content on a narrow window, in place of a line per column. */
  renderCard?: (row: Row) => ReactNode;
  /** The most height that the rows take; they scroll inside it. */
  maxBodyHeight?: number;
}

/**
 * The pager keeps no state of its own; what it shows changes only when these props do.
 */
interface PagerProps {
  /** From 1. */
  page: number;
  /**
   * Divides `totalCount`, so it must be above zero. It also marks the selected size chip.
   */
  pageSize: number;
  /** The rows of all pages. */
  totalCount: number;
  /**
   * The size chips appear only when both this and `onPageSizeChange` are given.
   */
  pageSizeOptions?: readonly number[];
  onPageChange: (page: number) => void;
  /**
   * Receives the new size alone. The page number is left as it is, so the caller decides which
   * page to show after the change.
   */
  onPageSizeChange?: (size: number) => void;
}

/**
 * Header and body cells both fall back to this width; the same default in both places keeps them
 * aligned.
 */
const COLUMN_WIDTH = 160;

/** One page of rows that a screen has read: a table on a wide window, cards on a narrow one. */
export function DataTable<Row>({
  loading,
  emptyText,
  ...props
}: TableProps<Row> & PagerProps & { loading: boolean; emptyText?: string }) {
  const { t } = useTranslation('common');
  // Read from the window on each render, so resizing or rotating across the breakpoint switches
  // the layout.
  const isWide = useWindowDimensions().width >= wideScreenBreakpoint;
  // Comes before the check for emptiness, so that an unfinished first read is not announced as
  // "nothing found". While loading, rows and pager are both replaced.
  if (loading) return <LoadingState />;
  // An empty page shows the text alone, without the pager.
  if (props.data.length === 0) {
    return (
      <Txt color="textSecondary" center style={styles.empty}>
        {emptyText ?? t('dataTable.empty')}
      </Txt>
    );
  }
  // The same props go to both children; each takes out what it needs.
  return (
    <View style={styles.table}>
      {isWide ? <Table {...props} /> : <Cards {...props} />}
      <Pager {...props} />
    </View>
  );
}

/**
 * The header stands outside `Body`, so it stays in place while the rows scroll vertically. Both
 * are inside the horizontal scroll view, so they move sideways together and the columns remain
 * lined up.
 */
function Table<Row>({ columns, data, keyExtractor, onRowPress, maxBodyHeight }: TableProps<Row>) {
  const colors = useColors();
  // Shared by the header and the rows, so that their dividers match.
  const line = { borderBottomColor: colors.border };
  return (
    <ScrollView horizontal style={[styles.frame, { borderColor: colors.border }]}>
      <View>
        <View style={[styles.row, line, { backgroundColor: colors.surface }]}>
          {columns.map(({ key, label, width = COLUMN_WIDTH }) => (
            <View key={key} style={[styles.cell, { width }]}>
              <Txt
                size="xs"
                weight="bold"
                color="textSecondary"
                numberOfLines={1}
                style={styles.capitals}
              >
                {label}
              </Txt>
            </View>
          ))}
        </View>
        <Body maxHeight={maxBodyHeight}>
          {data.map((row, index) => (
            <RowBox
              key={keyExtractor(row, index)}
              style={[styles.row, line]}
              onPress={onRowPress && (() => onRowPress(row))}
            >
              {columns.map(({ key, width = COLUMN_WIDTH, render }) => (
                <View key={key} style={[styles.cell, { width }]}>
                  {render(row)}
                </View>
              ))}
            </RowBox>
          ))}
        </Body>
      </View>
    </ScrollView>
  );
}

/**
 * `renderCard` replaces the whole content of a card. Without it, each column becomes a line with
 * its label on the left and its rendered value on the right.
 */
function Cards<Row>(props: TableProps<Row>) {
  const colors = useColors();
  const { columns, data, keyExtractor, onRowPress, renderCard, maxBodyHeight } = props;
  return (
    <Body maxHeight={maxBodyHeight}>
      <View style={styles.cards}>
        {data.map((row, index) => (
          <RowBox
            key={keyExtractor(row, index)}
            style={[styles.card, { backgroundColor: colors.surface }]}
            onPress={onRowPress && (() => onRowPress(row))}
          >
            {renderCard
              ? renderCard(row)
              : columns.map(({ key, label, render }) => (
                  <View key={key} style={styles.line}>
                    <Txt size="xs" weight="bold" color="textSecondary">
                      {label}
                    </Txt>
                    {render(row)}
                  </View>
                ))}
          </RowBox>
        ))}
      </View>
    </Body>
  );
}

function RowBox({
  onPress,
  ...box
}: {
  onPress?: () => void;
  style: React.ComponentProps<typeof Tap>['style'];
  children: ReactNode;
}) {
  // A `Tap` only where there is something to press, so that screen readers don't meet a control
  // that does nothing.
  return onPress ? <Tap onPress={onPress} {...box} /> : <View {...box} />;
}

/**
 * Without a height, or with 0, the children are returned bare and grow with their content.
 * `nestedScrollEnabled` lets the rows scroll on Android when the screen around them scrolls too.
 */
const Body = ({ maxHeight, children }: { maxHeight?: number; children: ReactNode }) =>
  maxHeight ? (
    <ScrollView nestedScrollEnabled style={{ maxHeight }}>
      {children}
    </ScrollView>
  ) : (
    children
  );

function Pager({
  page,
  pageSize,
  totalCount,
  pageSizeOptions,
  onPageChange,
  onPageSizeChange,
}: PagerProps) {
  const colors = useColors();
  const { t } = useTranslation('common');
  // Rounds up so that a last, partly filled page counts: 41 rows at 20 a page make 3 pages. The
  // floor of 1 keeps "page 1 of 1" when the total is 0.
  const totalPages = Math.max(1, Math.ceil(totalCount / pageSize));
  // The arrows are disabled at both ends, so `onPageChange` is not called with a page below 1 or
  // beyond the last. With 3 pages, page 3 disables "next" while "previous" asks for 2.
  return (
    <View style={[styles.footer, { backgroundColor: colors.surface }]}>
      <Txt size="sm" color="textSecondary">
        {t('dataTable.totalCount', { count: totalCount })}
      </Txt>
      <View style={styles.controls}>
        {pageSizeOptions && onPageSizeChange && (
          <View style={styles.group}>
            <Txt size="sm" color="textSecondary">
              {t('dataTable.perPage')}
            </Txt>
            {pageSizeOptions.map((size) => (
              <Chip
                key={size}
                label={String(size)}
                selected={size === pageSize}
                onPress={() => onPageSizeChange(size)}
              />
            ))}
          </View>
        )}
        <View style={styles.group}>
          <IconButton
            icon="chevron-back"
            label={t('dataTable.previousPage')}
            disabled={page <= 1}
            onPress={() => onPageChange(page - 1)}
          />
          <Txt size="sm">{t('dataTable.pageOf', { page, totalPages })}</Txt>
          <IconButton
            icon="chevron-forward"
            label={t('dataTable.nextPage')}
            disabled={page >= totalPages}
            onPress={() => onPageChange(page + 1)}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * `frame` has `flexGrow: 0` because a scroll view would otherwise stretch to fill spare height.
 * `controls` wraps, so the size chips and the arrows can take separate lines on a narrow window.
 */
const styles = StyleSheet.create({
  empty: { padding: spacing.xl },
  table: { gap: spacing.sm },
  frame: { flexGrow: 0, borderWidth: 1, borderRadius: radius.md },
  row: { flexDirection: 'row', alignItems: 'center', borderBottomWidth: 1 },
  cell: { minHeight: 48, justifyContent: 'center', padding: spacing.sm },
  capitals: { textTransform: 'uppercase' },
  cards: { gap: spacing.sm },
  card: { padding: spacing.md, borderRadius: radius.lg },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.md },
  footer: { padding: spacing.md, gap: spacing.xs, borderRadius: radius.md },
  controls: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
  group: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
