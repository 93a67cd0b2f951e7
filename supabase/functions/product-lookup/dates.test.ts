import { expect, it } from 'vitest';
import { checkDates } from './dates.ts';

const endingOf = (made: string | null, expires: string | null, today: string) =>
  checkDates(made, expires, new Date(today)).detail.split('.').at(-1);

it.each([
  ['01/2025', '01/2028', 'PASS'],
  ['2025-03-14', 'EXP 03.27', 'PASS'],
  ['06/2027', '01/2026', 'FAIL'],
  // Alone, a date to come is no date of making.
  ['06/2030', null, 'ONE_DATE'],
  ['06/2030', 'illisible', 'ONE_DATE'],
  ['06/2030', '06/2031', 'FAIL'],
  [null, '06/2028', 'ONE_DATE'],
  ['15/06/25 10:45', '06/2028', 'PASS'],
  ['lot 7', null, 'INCONCLUSIVE'],
  ['', null, 'NOT_APPLICABLE'],
  // Months in letters.
  ['MFG 12 JAN 2026', 'EXP 12 JAN 2029', 'PASS'],
  ['MFD: Jan. 2026', 'EXP: DEC. 2028', 'PASS'],
  ['Févr. 2026', '1er août 2028', 'PASS'],
  ["JAN'26", 'JAN 12, 2029', 'PASS'],
  ['12JAN2026', '2029-JAN-12', 'PASS'],
  ['12 JAN 2027', null, 'ONE_DATE'],
  ['12 JAN 2027', '12 JAN 2029', 'FAIL'],
  // Of other languages' months nothing is known.
  ['12 DEZ 2027', '12 SET 2024', 'INCONCLUSIVE'],
  // The day, the month or the year first.
  ['27.06.11', null, 'ONE_DATE'],
  ['15/12/2026', '15/12/2029', 'FAIL'],
  ['06/12/2025', '06/12/2028', 'PASS'],
  ['01/12/2026', null, 'ONE_DATE'],
  ['2026年1月5日', '20290105', 'PASS'],
  ['010125', '012029', 'PASS'],
  ['제조 2026년 1월 5일', '2029년 1월 4일까지', 'PASS'],
  ['٢٠٢٥/٠٦', '۲۰۲۸/۰۶', 'PASS'],
  // One date, taken for both.
  ['06/2028', 'EXP 06/2028', 'ONE_DATE'],
  // Other calendars.
  ['05/06/2569', '05/06/68', 'INCONCLUSIVE'],
  // No date, or several.
  ['01/2026', '24 months from 01/2024', 'ONE_DATE'],
  ['MFG 01/2026 EXP 01/2024', '12M', 'INCONCLUSIVE'],
  ['01/2026', '06/2029 LOT 240601', 'PASS'],
  ['31/02/2026', null, 'INCONCLUSIVE'],
  // Too old.
  [null, '05/2026', 'EXPIRED'],
  [null, '06/2026', 'ONE_DATE'],
  ['12 JAN 2022', '14 JUN 2026', 'EXPIRED'],
  [null, '12/05/25', 'EXPIRED'],
  [null, '27.06.11', 'PERHAPS_EXPIRED'],
  ['12/06/25', '12/06/28', 'PASS'],
  // Three years, not three days.
  ['24/08/22', '27/08/22', 'PASS'],
  // Four digits: a month or a year.
  [null, '0824', 'EXPIRED'],
  [null, 'EXP 2408', 'EXPIRED'],
  [null, '08 24', 'EXPIRED'],
  [null, '0828', 'ONE_DATE'],
  [null, 'EXP 2025', 'EXPIRED'],
  [null, '2026年', 'ONE_DATE'],
  ['2026', '2028', 'PASS'],
  [null, 'LOT 2408', 'INCONCLUSIVE'],
  // So long after it was made.
  [null, '3 YRS FROM MFG 03/2025', 'ONE_DATE'],
  [null, '3 YRS FROM MFG 03/2021', 'EXPIRED'],
  ['03/2021', '36 months from mfg date', 'EXPIRED'],
  ['03/2025', '36M from MFD', 'ONE_DATE'],
  ['03/2025', '3 ans après fabrication', 'ONE_DATE'],
  [null, '٣ سنوات من تاريخ الإنتاج ٠٣/٢٠٢٥', 'ONE_DATE'],
  [null, '36 شهرًا من تاريخ التصنيع 03/2021', 'EXPIRED'],
  ['2021年3月1日', '生产日期起3年', 'EXPIRED'],
  ['2025.03.01', '제조일로부터 36개월', 'ONE_DATE'],
  [null, 'three years from 03/2023', 'EXPIRED'],
  [null, 'ثلاث سنوات من تاريخ الإنتاج 03/2025', 'ONE_DATE'],
  // How long it keeps in all.
  ['2023/03/15', '保质期：三年', 'EXPIRED'],
  ['2025/03/15', '保质期3年', 'ONE_DATE'],
  ['PKD 03/2023', 'Use before 36 months', 'EXPIRED'],
  ['03/2021', 'Best before 12/2027 12M', 'PASS'],
  // Not so long after it was opened.
  ['03/2024', '12 months after opening', 'ONE_DATE'],
  ['03/2024', '12M', 'ONE_DATE'],
  [null, 'EXP 03/2025 12M', 'EXPIRED'],
  [null, 'EXP 08/2024, 12 mois après ouverture', 'EXPIRED'],
  [null, 'EXP : 12 mois après ouverture, fab. 08/2024', 'INCONCLUSIVE'],
  [null, 'EXP (fab. 08/2024) 12 mois après ouverture', 'INCONCLUSIVE'],
])('made %s, expires %s, in June 2026: %s', (made, expires, ending) => {
  expect(endingOf(made, expires, '2026-06-15')).toBe(ending);
});

it.each([
  ['2026-01-02', 'FAIL'],
  ['2026-12-25', 'PASS'],
  ['2027-01-12', 'PASS'],
  ['2030-01-12', 'PASS'],
  ['2030-01-13', 'EXPIRED'],
])('reads 12 January 2027 to 2030 on %s: %s', (today, ending) => {
  expect(endingOf('MFG 12 JAN 2027', 'EXP 12 JAN 2030', today)).toBe(ending);
});
