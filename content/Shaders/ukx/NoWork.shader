Grey
