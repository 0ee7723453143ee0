/*
 * Checks which controls a path finds from a given place in a small form tree. Each case gives the
 * start, the path and the expected finds, written as paths themselves; an empty expectation means
 * that nothing is found.
 */
import { AbstractControl, FormArray, FormControl, FormGroup } from '@angular/forms';
import { ControlPathAccessor } from './control-path-accessor';

/**
 * Creates new controls at each call, because the array tells its items apart by identity: one
 * group used three times would be reported as [0] each time.
 */
const line = () => new FormGroup({ name: new FormControl(), price: new FormControl() });
const root: FormGroup = new FormGroup({
  name: new FormControl(),
  person: new FormGroup({ name: new FormControl(), email: new FormControl() }),
  lines: new FormArray([line(), line(), line()]),
});

/** The paths, without the leading "$", of what a path finds from a place in the tree. */
function find(from: string, path: string): string {
  // An empty start matches no control, so the search begins at the root.
  const accessor = new ControlPathAccessor(root.get(from) ?? root);
  return accessor
    .get(path)
    .map((control: AbstractControl) => accessor.getPath(control)?.slice(1) ?? 'root')
    .join(' ');
}

describe('ControlPathAccessor', () => {
  it.each([
    ['person.name', '$', 'root'],
    ['', '$', 'root'],
    ['person.name', '', '.person.name'],
    ['person.name', '../email', '.person.email'],
    ['person.name', '../name', ''],
    ['person.name', '../../name', '.name'],
    ['person.name', '../$.name', '.name'],
    ['name', '../', 'root'],
    ['', '../name', '.name'],
    ['', '../../name', ''],
    ['name', '$.person.name', '.person.name'],
    ['', 'lines[1].price', '.lines[1].price'],
    ['', 'lines[]', '.lines[0]'],
    ['', 'lines[5]', ''],
    ['', 'lines.0', ''],
    ['', 'lines[*].price', '.lines[0].price .lines[1].price .lines[2].price'],
    ['', 'lines[*', ''],
    ['', '*.name', '.person.name'],
    ['person', '*', '.person.name .person.email'],
    ['person.name', '../*', '.person .person.email'],
    ['', '..price', '.lines[0].price .lines[1].price .lines[2].price'],
    ['', '..name.other', '.name .person.name .lines[0].name .lines[1].name .lines[2].name'],
    ['', 'toString', ''],
  ])('from "%s" follows "%s" to "%s"', (from, path, expected) => {
    // The start itself is left out once a path has steps to walk, which is why "../name" from
    // person.name finds nothing, while an empty path returns the start.
    expect(find(from, path)).toBe(expected);
  });

  it('finds nothing without a start, and says so', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    expect(new ControlPathAccessor(undefined).get('$')).toEqual([]);
    expect(warn).toHaveBeenCalledWith(expect.stringContaining('starting control is undefined'));
    // This null is what find turns into "root".
    expect(new ControlPathAccessor(root).getPath(root)).toBeNull();
    warn.mockRestore();
  });
});
