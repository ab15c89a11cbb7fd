interface Size {
  readonly width: number
  readonly height: number
}

/** A PDF 1.4 file in which each JPEG fills one page. The pictures are referred to, not copied. */
export function writeImagePagesPdf(jpegs: readonly Blob[], pixels: Size, points: Size): Blob {
  const pieces: BlobPart[] = []
  const offsets: number[] = []
  const encoder = new TextEncoder()
  let length = 0

  const write = (piece: string | Blob) => {
    const bytes = typeof piece === 'string' ? encoder.encode(piece) : piece
    pieces.push(bytes)
    length += bytes instanceof Blob ? bytes.size : bytes.length
  }
  const writeObject = (number: number, entries: string, stream?: string | Blob) => {
    offsets[number] = length
    write(`${number} 0 obj\n<< ${entries} >>\n`)
    if (stream) for (const piece of ['stream\n', stream, '\nendstream\n']) write(piece)
    write('endobj\n')
  }

  // The second line tells programs that the file is not plain text.
  write('%PDF-1.4\n%\u00e2\u00e3\u00cf\u00d3\n')
  writeObject(1, '/Type /Catalog /Pages 2 0 R')
  const kids = jpegs.map((jpeg, index) => {
    const image = 3 + 3 * index
    const name = `Im${index + 1}`
    const content = `q\n${points.width} 0 0 ${points.height} 0 0 cm\n/${name} Do\nQ\n`
    writeObject(
      image,
      `/Type /XObject /Subtype /Image /Width ${pixels.width} /Height ${pixels.height} ` +
        `/ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode /Length ${jpeg.size}`,
      jpeg,
    )
    writeObject(image + 1, `/Length ${content.length}`, content)
    writeObject(
      image + 2,
      `/Type /Page /Parent 2 0 R /MediaBox [0 0 ${points.width} ${points.height}] ` +
        `/Resources << /XObject << /${name} ${image} 0 R >> >> /Contents ${image + 1} 0 R`,
    )
    return `${image + 2} 0 R`
  })
  writeObject(2, `/Type /Pages /Count ${kids.length} /Kids [${kids.join(' ')}]`)

  const tableOffset = length
  const table = offsets.slice(1).map((offset) => `${String(offset).padStart(10, '0')} 00000 n \n`)
  write(`xref\n0 ${offsets.length}\n0000000000 65535 f \n${table.join('')}`)
  write(`trailer\n<< /Size ${offsets.length} /Root 1 0 R >>\nstartxref\n${tableOffset}\n%%EOF`)
  return new Blob(pieces, { type: 'application/pdf' })
}
