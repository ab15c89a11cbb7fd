const signs = new EventTarget()

/** The backend is there: what it did not answer before may be asked again. */
export function tellBackendSign(): void {
  signs.dispatchEvent(new Event('sign'))
}

/** Listens until the returned function ends it. */
export function listenToBackendSigns(listener: () => void): () => void {
  const onSign = () => listener()
  signs.addEventListener('sign', onSign)
  return () => signs.removeEventListener('sign', onSign)
}
