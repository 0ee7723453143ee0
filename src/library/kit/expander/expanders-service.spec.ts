/*
 * Registers two plain objects in place of real expanders and compares the order of all calls in a
 * single list. The elements are never put into the page, since `contains` works on detached trees
 * too.
 */
import { ExpandersService } from './expanders-service';

it('opens and closes the expanders of a page, or those inside an element', () => {
  const [inside, outside] = [document.createElement('div'), document.createElement('div')];
  const section = document.createElement('section');
  section.append(inside);
  const calls: string[] = [];
  const expanders = new ExpandersService();
  const register = (name: string, element: Element) => {
    const expander = {
      element,
      expand: () => calls.push(`open ${name}`),
      collapse: () => calls.push(`close ${name}`),
    };
    expanders.register(expander);
    return expander;
  };
  const a = register('a', inside);
  register('b', outside);

  // Only `a` stands inside the section. The next call goes the other way and opens `b`, which
  // holds the new paragraph.
  expanders.expandAll(section);
  expanders.expandAround(outside.appendChild(document.createElement('p')));
  expanders.collapseAll();
  expanders.deregister(a);
  // After `a` is deregistered, only `b` is still opened.
  expanders.expandAll();
  expect(calls).toEqual(['open a', 'open b', 'close a', 'close b', 'open b']);
});
