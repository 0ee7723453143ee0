import '@library/foundation/missing-functions';
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';
