const pagesOfBranch = 20;

/** A document in letters of ASCII: each page has a heading and lines of text. */
export function writePdf(pages: string[][]): string {
  const branches = Math.ceil(pages.length / pagesOfBranch);
  const firstPage = 4 + branches;
  const refer = (count: number, toObject: (index: number) => number) =>
    Array.from({ length: count }, (_, index) => `${toObject(index)} 0 R`).join(' ');

  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    // A flat tree would have readers look at every page before they show the first.
    `<</Type/Pages/Count ${pages.length}/Kids[${refer(branches, (index) => 4 + index)}]>>`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ];
  for (let start = 0; start < pages.length; start += pagesOfBranch) {
    const count = Math.min(pagesOfBranch, pages.length - start);
    const kids = refer(count, (index) => firstPage + 2 * (start + index));
    objects.push(`<</Type/Pages/Parent 2 0 R/Count ${count}/Kids[${kids}]>>`);
  }
  for (const [index, [heading, ...lines]] of pages.entries()) {
    const parent = 4 + Math.floor(index / pagesOfBranch);
    const contents = firstPage + 2 * index + 1;
    const text = [
      `BT /F 22 Tf 50 770 Td ${shown(heading)} /F 11 Tf 0 -14 Td 16 TL`,
      ...lines.map((line) => `T* ${shown(line)}`),
      'ET',
    ].join('\n');
    objects.push(
      `<</Type/Page/Parent ${parent} 0 R/MediaBox[0 0 595 842]/Contents ${contents} 0 R/Resources<</Font<</F 3 0 R>>>>>>`,
      `<</Length ${text.length}>>stream\n${text}\nendstream`,
    );
  }
  return join(objects);
}

const shown = (text: string) => `(${text.replace(/[()\\]/g, '\\$&')}) Tj`;

/** Numbers the objects and says at the end where each begins. */
function join(objects: string[]): string {
  let file = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    const place = String(file.length).padStart(10, '0');
    file += `${index + 1} 0 obj${object}endobj\n`;
    return `${place} 00000 n \n`;
  });
  const size = objects.length + 1;
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`;
  return `${file}${table}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`;
}
