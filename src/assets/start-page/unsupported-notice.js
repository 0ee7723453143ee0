// Says in browsers that cannot run the application why nothing more comes: keep to old syntax.
(function () {
  // An element with the id too-old in the page decides which of the two texts is shown: present
  // means that the system of the device is the obstacle, absent means that another browser would
  // do. The same flag sets the padding of the notice.
  var isTooOld = !!document.getElementById('too-old');
  var links = {
    firefox: '<a href="https://www.mozilla.org/firefox/new/">Firefox</a>',
    chrome: '<a href="https://www.google.com/chrome/">Google Chrome</a>',
    edge: '<a href="https://www.microsoft.com/edge">Microsoft Edge</a>',
  };
  // A new entry shows up in the select by itself, but it needs all four texts, since show() reads
  // them without a fallback.
  var languages = {
    en: {
      name: 'English',
      label: 'Language ',
      text:
        'You are attempting to view this website in an <strong>unsupported</strong> browser.<br> Please download ' +
        links.firefox +
        ', ' +
        links.chrome +
        ' or ' +
        links.edge +
        ' to view this website.',
      tooOld:
        'The system of this device is <strong>too old</strong> for this application.<br> Please update it, or use another device. It takes iOS 17 or a browser from the end of 2023, or newer.',
    },
    it: {
      name: 'Italiano',
      label: 'Linguaggio ',
      text:
        'Stai visualizzando questo sito web con un browser non <strong>supportato</strong>.<br> Si prega di scaricare ' +
        links.firefox +
        ', ' +
        links.chrome +
        ' o ' +
        links.edge +
        ' per visualizzare questo sito Web.',
      tooOld:
        'Il sistema di questo dispositivo è <strong>troppo vecchio</strong> per questa applicazione.<br> Si prega di aggiornarlo o di usare un altro dispositivo. Serve iOS 17 o un browser della fine del 2023, o più recente.',
    },
    'pt-br': {
      name: 'Português',
      label: 'Língua ',
      text:
        'Esta tentando visualizar este site em um navegador <strong>não suportado</strong>.<br> Por favor baixe o ' +
        links.firefox +
        ', ' +
        links.chrome +
        ' ou ' +
        links.edge +
        ' para ver esta pagina',
      tooOld:
        'O sistema deste dispositivo é <strong>antigo demais</strong> para este aplicativo.<br> Por favor atualize-o ou use outro dispositivo. É preciso ter o iOS 17 ou um navegador do final de 2023, ou mais recente.',
    },
    ru: {
      name: 'Русский',
      label: 'Язык ',
      text:
        'Вы пытаетесь открыть этот сайт в <strong>неподдерживаемом</strong> браузере.<br> Пожалуйста скачайте ' +
        links.firefox +
        ', ' +
        links.chrome +
        ' или ' +
        links.edge +
        ' чтобы открыть этот сайт.',
      tooOld:
        'Система этого устройства <strong>слишком старая</strong> для этого приложения.<br> Пожалуйста, обновите её или воспользуйтесь другим устройством. Нужна iOS 17 или браузер конца 2023 года, либо новее.',
    },
  };

  document.getElementsByTagName('kh-app')[0].style.display = 'none';
  // Takes the first div that the document holds at this moment. The div of the notice is created
  // afterwards and joins the end of the body, so it is not the one that gets hidden.
  document.getElementsByTagName('div')[0].style.display = 'none';

  var notice = document.createElement('div');
  // Percentages in a padding count from the width of the container, also above and below: in a
  // body 400px wide, 25% leaves 100px.
  notice.style.cssText = 'padding: ' + (isTooOld ? '25% 24px' : '200px 100px') + '; text-align: center';
  var text = document.createElement('p');
  text.style.cssText = 'line-height: 2rem; font-size: 1rem';
  var label = document.createElement('label');
  var caption = document.createElement('span');
  var choice = document.createElement('select');
  // Keys are visited in the order in which they are written, and a select without a marked option
  // starts with its first. So English is what show() finds before anybody chooses.
  for (var code in languages) {
    var option = document.createElement('option');
    option.value = code;
    option.textContent = languages[code].name;
    choice.appendChild(option);
  }

  function show() {
    var language = languages[choice.value];
    // The texts carry tags and links, which textContent would show as plain characters. They come
    // from the table above and hold nothing that a visitor typed.
    text.innerHTML = isTooOld ? language.tooOld : language.text;
    caption.textContent = language.label;
  }
  choice.onchange = show;
  // Has to follow the loop that adds the options: without them the lookup by choice.value finds no
  // language, and reading its text throws.
  show();

  // With the select inside its label, the caption names it without an id.
  label.appendChild(caption);
  label.appendChild(choice);
  notice.appendChild(text);
  notice.appendChild(label);
  document.body.appendChild(notice);
})();
